#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

namespace quintfell {

// The text of an input field, with its caret, its selection and its limits. Places are byte offsets, never within a
// character.
class TextEditor {
public:
    // Limits the number of characters that can be typed; 0 means no limit.
    TextEditor(std::size_t mostCharacters, bool isMultiline)
        : m_mostCharacters(mostCharacters), m_isMultiline(isMultiline) {}

    bool isMultiline() const { return m_isMultiline; }
    const std::string& text() const { return m_text; }

    // Replaces the text and moves the caret to its end.
    void setText(std::string text);

    std::size_t caret() const { return m_caret; }
    std::pair<std::size_t, std::size_t> selection() const { return std::minmax(m_caret, m_anchor); }

    std::string_view selected() const;

    // Moves the caret. With `selecting`, the other end of the selection stays.
    void moveTo(std::size_t place, bool selecting);

    // Replaces the selection by a text.
    void type(std::string_view text);

    // Removes the selection, or else the text between the caret and the place.
    void eraseTo(std::size_t place);

private:
    std::size_t m_mostCharacters;
    bool m_isMultiline;
    std::string m_text;
    std::size_t m_caret = 0;
    std::size_t m_anchor = 0;
};

} // namespace quintfell
