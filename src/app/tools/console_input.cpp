/*
 * Adds a history to a text field. Entered lines are appended to it, and a cursor marks the entry
 * that the arrows have reached.
 */
#include "app/tools/console_input.h"

#include "app/tools/console_skin.h"

namespace quintfell {

ConsoleInput::ConsoleInput()
    : TextInput(ConsoleSkin::lookOf(ConsoleSkin::INPUT_LINE, ConsoleSkin::INPUT_BORDER_COLOR), TextEditor(0, false)) {
    move(ConsoleSkin::INPUT_LINE.x, ConsoleSkin::INPUT_LINE.y);
}

void ConsoleInput::rewrite(std::string_view text) {
    setText(text);
    selectAll();
}

std::string ConsoleInput::completeCommand() {
    m_history.push_back(text());
    // The cursor now stands one past the newest line, so the next step back shows that line.
    m_historyCursor = m_history.size();
    setText("");
    return m_history.back();
}

void ConsoleInput::navigateHistoryBack() {
    if (m_historyCursor > 0)
        setText(m_history[--m_historyCursor]);
}

void ConsoleInput::navigateHistoryForward() {
    // Stops at the newest line. Adding 1 to the cursor, instead of subtracting 1 from the size,
    // keeps an empty history from wrapping round.
    if (m_historyCursor + 1 < m_history.size())
        setText(m_history[++m_historyCursor]);
}

// Ignores the backquote, because its key shows and hides the console.
void ConsoleInput::onText(std::string_view text) {
    if (text != "`")
        TextInput::onText(text);
}

} // namespace quintfell
