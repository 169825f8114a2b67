#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/type_factory.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;

// The source of a text that may change. It calls back at each change. A label owns its source.
class ITextSource : public Creatable {
public:
    virtual std::string text() const = 0;

    // True if there is a text. Until then a Label keeps its old text, and a BitmapLabel shows none.
    virtual bool available() const = 0;

    // True if the text has tags (see RichText).
    virtual bool isHtml() const { return false; }

    [[nodiscard]] Subscription setUpdateCallback(std::function<void()> callback) {
        return m_updated.add(std::move(callback));
    }

protected:
    // Call this last, because the callback may destroy the source.
    void doCallback() const { m_updated.call(); }

private:
    Callbacks<> m_updated;
};

// A text that the owner sets.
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

// The text of a resource. It changes when the resource is reloaded.
class TextSourceResource : public ITextSource {
public:
    explicit TextSourceResource(std::string_view id, bool isHtml = false);

    // Changes the resource. An empty id means none.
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
