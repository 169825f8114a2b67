#pragma once

#include "platform/services/later_answer.h"
#include "platform/services/question.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <deque>

namespace quintfell {

// Answers the questions of the store and the social network with the buttons that the test has listed beforehand.
class ScriptedPanel final : public IQuestionPanel {
public:
    Subscription ask(Question question, std::function<void(std::size_t)> chosen) override {
        asked.push_back(question.text);
        const auto button = answers.empty() ? question.buttons.end() : std::ranges::find(question.buttons, answers[0]);
        if (button == question.buttons.end()) {
            ADD_FAILURE() << "no answer for: " << question.text;
            return {};
        }
        answers.pop_front();
        return LaterAnswer<std::size_t>::give(static_cast<std::size_t>(button - question.buttons.begin()), chosen);
    }

    std::deque<std::string> answers;
    std::vector<std::string> asked;
};

} // namespace quintfell
