#pragma once

#include "display/text/text_source.h"

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// A moment as a short date, in the player's locale and the device's time zone. Times are milliseconds since 1970.
class TextSourceDate final : public ITextSource {
public:
    static std::string formatShortDate(double time);
    static std::string formatShortTime(double time);
    static std::string formatShortDateAndTime(double time);

    // Has the Worker read the locale's calendar, which would hold up the frame that writes the first date.
    static void prepare();

    explicit TextSourceDate(std::optional<std::int64_t> time) : m_time(time) {}

    // Tells of a change also when there is none.
    void safeUpdate(std::optional<std::int64_t> time);

    std::string text() const override { return m_time ? formatShortDate(static_cast<double>(*m_time)) : ""; }
    bool available() const override { return m_time.has_value(); }

private:
    std::optional<std::int64_t> m_time;
};

} // namespace quintfell
