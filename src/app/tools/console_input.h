#pragma once

#include "display/text/text_input.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The console's input line, with a history of the entered lines.
class ConsoleInput final : public TextInput {
public:
    ConsoleInput();

    // Replaces the text and selects all of it, so that it can be copied at once.
    void rewrite(std::string_view text);

    // Moves the line into the history and returns it.
    std::string completeCommand();

    void navigateHistoryBack();
    void navigateHistoryForward();

    bool holdsOnToFocus() const override { return true; }
    void onText(std::string_view text) override;

private:
    std::vector<std::string> m_history;
    std::size_t m_historyCursor = 0;
};

} // namespace quintfell
