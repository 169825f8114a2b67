#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

namespace quintfell {

// A text that is being written: its caret, what is selected, and what may be typed. Places are counted in bytes and
// stand before whole letters.
class TextEditor {
public:
    // At most so many characters can be typed; 0 is no limit.
    TextEditor(std::size_t mostCharacters, bool isMultiline)
        : m_mostCharacters(mostCharacters), m_isMultiline(isMultiline) {}

    bool isMultiline() const { return m_isMultiline; }
    const std::string& text() const { return m_text; }

    // The caret goes to the end.
    void setText(std::string text);

    std::size_t caret() const { return m_caret; }
    std::pair<std::size_t, std::size_t> selection() const { return std::minmax(m_caret, m_anchor); }

    std::string_view selected() const;

    // Selecting keeps the other end of the selection where it is.
    void moveTo(std::size_t place, bool selecting);

    // Puts a text in the place of what is selected.
    void type(std::string_view text);

    // Removes what is selected, or all up to a place.
    void eraseTo(std::size_t place);

private:
    std::size_t m_mostCharacters;
    bool m_isMultiline;
    std::string m_text;
    std::size_t m_caret = 0;
    std::size_t m_anchor = 0;
};

} // namespace quintfell
