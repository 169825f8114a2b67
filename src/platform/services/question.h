#pragma once

#include "core/events/subscription.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

// What the store or the social network asks the player, where a phone would show a screen of theirs.
struct Question {
    std::string text;
    std::vector<std::string> buttons; // the last one is the way out, also for the back key
};

// Shows a question above everything else. The application hands it in, since this floor can't draw.
class IQuestionPanel {
public:
    virtual ~IQuestionPanel() = default;

    // Tells once, and never inside this call, which button was chosen. A question waits for those asked before it, and
    // goes when its subscription ends.
    [[nodiscard]] virtual Subscription ask(Question question, std::function<void(std::size_t button)> chosen) = 0;
};

} // namespace quintfell
