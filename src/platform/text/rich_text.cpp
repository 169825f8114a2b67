#include "platform/text/rich_text.h"

#include "core/text/string_utils.h"
#include "platform/text/text_layout.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>
#include <utility>

namespace quintfell {

namespace {

template <class Number>
std::optional<Number> numberFrom(std::string_view text, int base) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return number;
}

// Returns the value of an attribute such as color="...". The quotes may be missing.
std::string_view attribute(std::string_view tag, std::string_view lowerTag, std::string_view name) {
    const std::size_t found = lowerTag.find(name);
    if (found == std::string_view::npos)
        return {};
    std::string_view value = tag.substr(found + name.size());
    if (value.starts_with('"') || value.starts_with('\'')) {
        const char quote = value.front();
        value.remove_prefix(1);
        return value.substr(0, value.find(quote));
    }
    return value.substr(0, value.find_first_of(" /"));
}

void appendUtf8(std::string& text, std::uint32_t code) {
    const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((code >> shift) & 0x3F)); };
    if (code < 0x80) {
        text += static_cast<char>(code);
    } else if (code < 0x800) {
        text += static_cast<char>(0xC0 | (code >> 6));
        tail(0);
    } else if (code < 0x10000) {
        text += static_cast<char>(0xE0 | (code >> 12));
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | (code >> 18));
        tail(12);
        tail(6);
        tail(0);
    }
}

class HtmlReader {
public:
    explicit HtmlReader(std::string_view html) : m_rest(html) {}

    RichText read() {
        while (!m_rest.empty())
            if (!readTag() && !readEntity()) {
                m_result.text += m_rest.front();
                m_rest.remove_prefix(1);
            }
        closeSpan();
        return std::move(m_result);
    }

private:
    // Limits the search for the end of a tag, because a "<" may be an ordinary character.
    static constexpr std::size_t LONGEST_TAG = 200;
    static constexpr std::size_t LONGEST_ENTITY = 10;

    struct Font {
        std::optional<Color> color;
        std::optional<double> size;
    };

    bool readTag() {
        const std::size_t end =
            m_rest.starts_with('<') ? m_rest.substr(0, LONGEST_TAG).find('>') : std::string_view::npos;
        if (end == std::string_view::npos)
            return false;
        const std::string_view tag = m_rest.substr(1, end - 1);
        if (!apply(tag, StringUtils::lowerCased(tag)))
            return false;
        m_rest.remove_prefix(end + 1);
        return true;
    }

    bool apply(std::string_view tag, const std::string& lowerTag) {
        if (lowerTag == "br" || lowerTag == "br/" || lowerTag == "br /") {
            m_result.text += '\n';
            return true;
        }
        const std::array<std::pair<std::string_view, int*>, 3> switches{
            {{"b", &m_bold}, {"i", &m_italic}, {"u", &m_underline}}};
        for (const auto& [name, depth] : switches) {
            if (lowerTag == name) {
                closeSpan();
                ++*depth;
                return true;
            }
            if (lowerTag.starts_with('/') && lowerTag.substr(1) == name) {
                closeSpan();
                *depth = std::max(0, *depth - 1);
                return true;
            }
        }
        if (lowerTag == "font" || lowerTag.starts_with("font ")) {
            closeSpan();
            m_fonts.push_back(fontOf(tag, lowerTag));
            return true;
        }
        if (lowerTag == "/font") {
            closeSpan();
            if (!m_fonts.empty())
                m_fonts.pop_back();
            return true;
        }
        return false;
    }

    // Returns the font for a tag. Attributes that the tag doesn't have stay unchanged.
    Font fontOf(std::string_view tag, std::string_view lowerTag) const {
        Font font = m_fonts.empty() ? Font() : m_fonts.back();
        if (const auto color = attribute(tag, lowerTag, " color="); color.starts_with('#'))
            if (const auto value = numberFrom<Color>(color.substr(1), 16))
                font.color = *value & WHITE;
        if (const auto size = numberFrom<int>(attribute(tag, lowerTag, " size="), 10); size && *size > 0)
            font.size = std::min(*size, 500);
        return font;
    }

    bool readEntity() {
        static constexpr std::array<std::pair<std::string_view, std::string_view>, 6> NAMED{
            {{"&lt;", "<"}, {"&gt;", ">"}, {"&amp;", "&"}, {"&quot;", "\""}, {"&apos;", "'"}, {"&nbsp;", "\u00A0"}}};
        if (!m_rest.starts_with('&'))
            return false;
        for (const auto& [entity, text] : NAMED)
            if (m_rest.starts_with(entity)) {
                m_result.text += text;
                m_rest.remove_prefix(entity.size());
                return true;
            }
        const std::size_t end = m_rest.substr(0, LONGEST_ENTITY).find(';');
        if (!m_rest.starts_with("&#") || end == std::string_view::npos)
            return false;
        const std::string_view digits = m_rest.substr(2, end - 2);
        const auto code = digits.starts_with('x') ? numberFrom<std::uint32_t>(digits.substr(1), 16)
                                                  : numberFrom<std::uint32_t>(digits, 10);
        if (!code || *code < 0x20 || *code > 0x10FFFF || (*code >= 0xD800 && *code < 0xE000))
            return false;
        appendUtf8(m_result.text, *code);
        m_rest.remove_prefix(end + 1);
        return true;
    }

    // Ends the current span. Call this before the font changes.
    void closeSpan() {
        const std::size_t begin = std::exchange(m_spanBegin, m_result.text.size());
        const Font font = m_fonts.empty() ? Font() : m_fonts.back();
        if (begin == m_spanBegin || !(font.color || font.size || m_bold || m_italic || m_underline))
            return;
        m_result.spans.push_back(
            {begin, m_spanBegin, font.color, font.size, m_bold > 0, m_italic > 0, m_underline > 0});
    }

    std::string_view m_rest;
    RichText m_result;
    std::size_t m_spanBegin = 0;
    std::vector<Font> m_fonts;
    int m_bold = 0;
    int m_italic = 0;
    int m_underline = 0;
};

} // namespace

RichText RichText::fromHtml(std::string_view html) {
    // Makes the text valid first, because spans are byte ranges and the text must not change afterwards.
    return HtmlReader(validUtf8(html)).read();
}

} // namespace quintfell
