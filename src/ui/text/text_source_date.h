#pragma once

#include "display/text/text_source.h"
#include "platform/text/date_format.h"

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// Shows a moment, in milliseconds since 1970, as a short date in the player's locale.
class TextSourceDate final : public ITextSource {
public:
    explicit TextSourceDate(std::optional<std::int64_t> time) : m_time(time) {}

    // Reports a change even if the time stays the same.
    void safeUpdate(std::optional<std::int64_t> time) {
        m_time = time;
        doCallback();
    }

    std::string text() const override {
        return m_time ? DateFormat::formatShortDate(static_cast<double>(*m_time)) : "";
    }
    bool available() const override { return m_time.has_value(); }

private:
    std::optional<std::int64_t> m_time;
};

} // namespace quintfell
