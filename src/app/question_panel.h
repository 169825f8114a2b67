#pragma once

#include "core/events/callbacks.h"
#include "graphics/display_node.h"
#include "platform/services/question.h"

#include <deque>
#include <memory>

namespace quintfell {

// Where a phone would show a screen of its store or of the social network, this asks their question above the whole
// game. It looks like the game's windows but is none, since it may be needed in a state that has no window manager.
class QuestionPanel final : public IQuestionPanel {
public:
    QuestionPanel(DisplayNode& canvas, Size stage);
    ~QuestionPanel() override;

    Subscription ask(Question question, std::function<void(std::size_t button)> chosen) override;

    void tick();
    void onResize(Size stage);

    // Chooses the way out. False when no question is shown.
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
    std::unique_ptr<Sheet> m_sheet; // of the first of them
};

} // namespace quintfell
