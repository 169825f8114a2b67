#pragma once

#include "core/events/subscription.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

// A question of the store or the social network to the player. A phone would show their own screens instead.
struct Question {
    std::string text;
    std::vector<std::string> buttons; // the last one cancels; the back key chooses it too
};

// Shows a question above everything else. The application provides the implementation.
class IQuestionPanel {
public:
    virtual ~IQuestionPanel() = default;

    // Shows a question and calls back once with the chosen button, but never within this call. A question waits until
    // the earlier ones are answered. It disappears when its subscription ends.
    [[nodiscard]] virtual Subscription ask(Question question, std::function<void(std::size_t button)> chosen) = 0;
};

} // namespace quintfell
