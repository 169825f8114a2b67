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
    const std::size_t kept = countCharacters(m_text) - countCharacters(selected());
    std::size_t room = m_mostCharacters == 0 ? text.size() : m_mostCharacters - std::min(kept, m_mostCharacters);
    std::string typed;
    while (!text.empty() && room > 0) {
        std::string_view character = takeCharacter(text);
        if (character == "\t" || (character == "\n" && !m_isMultiline))
            character = " ";
        const bool isControl = static_cast<unsigned char>(character[0]) < ' ';
        if (isControl && character != "\n")
            continue;
        typed += character;
        --room;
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
