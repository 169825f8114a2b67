#pragma once

#include "core/events/callbacks.h"
#include "graphics/display_node.h"
#include "platform/services/question.h"

#include <deque>
#include <memory>

namespace quintfell {

// Shows the questions of the store and the social network above the whole game. It looks like the game's windows, but
// doesn't use the window manager, because some screen states have none.
class QuestionPanel final : public IQuestionPanel {
public:
    QuestionPanel(DisplayNode& canvas, Size stage);
    ~QuestionPanel() override;

    Subscription ask(Question question, std::function<void(std::size_t button)> chosen) override;

    void tick();
    void onResize(Size stage);

    // Answers the question with its last button, which cancels. Returns false if no question is shown.
    bool handleBackButton();

private:
    class Sheet;

    struct Asked {
        Question question;
        Callbacks<std::size_t> chosen;
    };

    void answer(std::size_t button);

    DisplayNode& m_canvas;
    Size m_stage;
    std::deque<std::shared_ptr<Asked>> m_asked;
    std::unique_ptr<Sheet> m_sheet; // shows the first question of m_asked
};

} // namespace quintfell
