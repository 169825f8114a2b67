#include "app/question_panel.h"

#include "core/lifetime/bin.h"
#include "display/panel/filled_rect.h"
#include "display/panel/tiled_bar.h"
#include "display/panel/tiled_rect.h"
#include "display/text/label.h"
#include "graphics/display_node_touch.h"
#include "graphics/touch_adapters.h"
#include "sound/sound_system.h"
#include "ui/state/ui_globals_cache.h"

#include <cmath>

namespace quintfell {

namespace {

constexpr double SHEET_WIDTH = 540;
constexpr double SHEET_PADDING = 44;
constexpr Size ANSWER_SIZE{340, 58};
constexpr double ANSWER_GAP = 10;

std::unique_ptr<Label> inkLabel(const std::string& text, double width) {
    constexpr int INK = 0x5B3226;
    return Label::create(Archive(ValueMap{{"text", text},
                                          {"width", width},
                                          {"autosize", true},
                                          {"kerning", true},
                                          {"fontsize", 23},
                                          {"align", "center"},
                                          {"color", INK}}));
}

class AnswerButton : public DisplayNodeTouch {
public:
    AnswerButton(const std::string& text, const std::string& look, std::function<void()> onTap)
        : DisplayNodeTouch(std::make_unique<TapTouchAdapter>(std::move(onTap))),
          m_label(inkLabel(text, ANSWER_SIZE.width)) {
        m_bar.serialize(Archive(ValueMap{
            {"left", look + "_l"}, {"center", look + "_c"}, {"right", look + "_r"}, {"width", ANSWER_SIZE.width}}));
        m_bar.attachTo(*this);
        m_label->attachTo(*this);
        m_label->move(0, std::round((ANSWER_SIZE.height - m_label->bounds().height) / 2) - 3);
        addHitArea({0, 0, ANSWER_SIZE.width, ANSWER_SIZE.height});
        toggleHandCursor(true);
    }

private:
    TiledBar m_bar;
    std::unique_ptr<Label> m_label;
};

} // namespace

// The question on the screen: a dark layer over the game, the text, and the buttons below each other.
class QuestionPanel::Sheet : public DisplayNode {
public:
    Sheet(const Question& question, const std::function<void(std::size_t)>& onAnswer)
        : m_frame(TiledRect::create(Archive(ValueMap{{"style", "ui_panel_window"}}))),
          m_text(inkLabel(question.text, SHEET_WIDTH - 2 * SHEET_PADDING)) {
        const UIOptions::Window& look = UIGlobalsCache::instance().options().window();
        m_fader.setColor(look.faderColor);
        m_fader.setAlpha(look.faderAlphaNormal);
        m_fader.attachTo(*this);
        m_panel.attachTo(*this);
        m_frame->attachTo(m_panel);
        m_text->attachTo(m_panel);
        m_text->move(SHEET_PADDING, SHEET_PADDING);
        m_height = SHEET_PADDING + m_text->bounds().height + ANSWER_GAP;
        for (std::size_t i = 0; i < question.buttons.size(); ++i) {
            const bool isWayOut = i + 1 == question.buttons.size();
            add(std::make_unique<AnswerButton>(question.buttons[i], isWayOut ? "ui_button_cream" : "ui_button_green",
                                               [onAnswer, i] { onAnswer(i); }));
        }
        m_height += SHEET_PADDING - ANSWER_GAP;
        m_frame->setSize(SHEET_WIDTH, m_height);
    }

    void onResize(Size stage) {
        m_fader.reset(stage.width, stage.height);
        m_panel.move(std::round((stage.width - SHEET_WIDTH) / 2), std::round((stage.height - m_height) / 2));
    }

private:
    void add(std::unique_ptr<AnswerButton> button) {
        button->attachTo(m_panel);
        button->move((SHEET_WIDTH - ANSWER_SIZE.width) / 2, m_height + ANSWER_GAP);
        m_height += ANSWER_GAP + ANSWER_SIZE.height;
        m_buttons.push_back(std::move(button));
    }

    FilledRect m_fader{0, 0, 0};
    DisplayNode m_panel;
    std::unique_ptr<TiledRect> m_frame;
    std::unique_ptr<Label> m_text;
    std::vector<std::unique_ptr<AnswerButton>> m_buttons;
    double m_height = 0;
};

QuestionPanel::QuestionPanel(DisplayNode& canvas, Size stage) : m_canvas(canvas), m_stage(stage) {}

QuestionPanel::~QuestionPanel() = default;

Subscription QuestionPanel::ask(Question question, std::function<void(std::size_t button)> chosen) {
    Asked& asked = *m_asked.emplace_back(std::make_shared<Asked>());
    asked.question = std::move(question);
    return asked.chosen.add(std::move(chosen));
}

void QuestionPanel::tick() {
    while (!m_asked.empty() && m_asked.front()->chosen.empty()) {
        m_asked.pop_front();
        m_sheet.reset();
    }
    if (m_sheet || m_asked.empty())
        return;
    m_sheet = std::make_unique<Sheet>(m_asked.front()->question, [this](std::size_t button) {
        SoundSystem::play(UIGlobalsCache::instance().options().button().sound);
        answer(button);
    });
    m_sheet->attachTo(m_canvas);
    m_sheet->onResize(m_stage);
}

void QuestionPanel::onResize(Size stage) {
    m_stage = stage;
    if (m_sheet)
        m_sheet->onResize(stage);
}

bool QuestionPanel::handleBackButton() {
    if (!m_sheet)
        return false;
    answer(m_asked.front()->question.buttons.size() - 1);
    return true;
}

// Closes the question and calls back. Only the first answer counts, because two fingers may tap two buttons at once.
void QuestionPanel::answer(std::size_t button) {
    if (!m_sheet)
        return;
    m_sheet->detachFromParent();
    Bin::put(std::move(m_sheet));
    const std::shared_ptr<Asked> asked = std::move(m_asked.front());
    m_asked.pop_front();
    asked->chosen.call(button);
}

} // namespace quintfell
