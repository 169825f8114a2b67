#include "display/text/text_editor.h"

#include "core/text/utf8.h"

namespace quintfell {

void TextEditor::setText(std::string text) {
    m_text = std::move(text);
    m_caret = m_anchor = m_text.size();
}

std::string_view TextEditor::selected() const {
    const auto [begin, end] = selection();
    return std::string_view(m_text).substr(begin, end - begin);
}

void TextEditor::moveTo(std::size_t place, bool selecting) {
    m_caret = place;
    if (!selecting)
        m_anchor = place;
}

void TextEditor::type(std::string_view text) {
    const auto [begin, end] = selection();
    std::size_t room = m_mostCharacters == 0 ? text.size() : m_mostCharacters;
    if (m_mostCharacters != 0)
        room -= std::min(room, countCharacters(m_text) - countCharacters(selected()));
    std::string typed;
    for (; !text.empty() && room > 0; --room) {
        const std::string_view character = takeCharacter(text);
        const bool isControl = static_cast<unsigned char>(character[0]) < ' ';
        if (!isControl || (m_isMultiline && character == "\n"))
            typed += character;
        else if (character == "\n" || character == "\t")
            typed += ' ';
    }
    m_text.replace(begin, end - begin, typed);
    m_caret = m_anchor = begin + typed.size();
}

void TextEditor::eraseTo(std::size_t place) {
    if (m_caret == m_anchor)
        m_caret = place;
    type("");
}

} // namespace quintfell
