#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/type_factory.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;

// A text that may change and says so. Labels own the source that they show.
class ITextSource : public Creatable {
public:
    virtual std::string text() const = 0;

    // There is a text to show; until then a label keeps what it has.
    virtual bool available() const = 0;

    // The text is to be shown with its tags applied.
    virtual bool isHtml() const { return false; }

    [[nodiscard]] Subscription setUpdateCallback(std::function<void()> callback) {
        return m_updated.add(std::move(callback));
    }

protected:
    // Call it last: whoever listens may destroy the source.
    void doCallback() const { m_updated.call(); }

private:
    Callbacks<> m_updated;
};

// A text that its owner sets.
class TextSourceString : public ITextSource {
public:
    explicit TextSourceString(std::optional<std::string> text, bool isHtml = false)
        : m_text(std::move(text)), m_isHtml(isHtml) {}

    void update(std::string_view text);

    std::string text() const override { return m_text.value_or(""); }
    bool available() const override { return m_text.has_value(); }
    bool isHtml() const override { return m_isHtml; }

private:
    std::optional<std::string> m_text;
    bool m_isHtml;
};

// The text of a resource, followed through its reloads.
class TextSourceResource : public ITextSource {
public:
    explicit TextSourceResource(std::string_view id, bool isHtml = false);

    // Follows another resource; no id means none.
    void safeUpdate(std::string_view id);

    std::string text() const override;
    bool available() const override;

    bool isHtml() const override { return m_isHtml; }

private:
    IResHandler* m_handler = nullptr; // lives as long as the program
    bool m_isHtml;
    Subscription m_listener;
};

} // namespace quintfell
