/*
 * Shows one of several looks on a canvas that the transformer distorts. Data goes to every
 * existing look, so a hidden one is up to date when its state comes. The bounds of the visible
 * look determine the pivot, the hit area and the measured size, and measure keeps these in step.
 */
#include "ui/button/ui_button.h"

#include "core/text/concat.h"

namespace quintfell {

UIButton::UIButton(const Archive& archive) : UIClickableBase(archive), m_transformer(archive) {
    // The normal look is made even if its key is missing, because m_currentState starts with it
    // and is used without a null check.
    for (std::size_t i = 0; i < m_states.size(); ++i)
        if (const auto key = INTERACTIVE_STATE_KEYS[i]; i == indexOf(InteractiveState::NORMAL) || archive.hasKey(key))
            m_states[i] = std::make_unique<ButtonState>(archive.getDesc(key), [this] { onLookChanged(); });
    m_currentState = m_states[indexOf(InteractiveState::NORMAL)].get();
    m_transformer.canvas().attachTo(element().node());
    measure();
}

static void updateLook(ButtonState& look, const UIData& data) {
    if (const auto* text = std::get_if<std::string>(&data))
        look.update(*text);
    else if (const auto* number = std::get_if<double>(&data))
        look.update(numberText(*number));
    else if (const auto* phase = std::get_if<UIPhase>(&data))
        look.setProgress(phase->phase);
    else if (const auto* request = std::get_if<UIButtonUpdateRequest>(&data); request && request->icon)
        look.setIcon(*request->icon);
    else if (const auto* changes = std::get_if<Value>(&data))
        look.customize(Archive(*changes));
}

void UIButton::update(const UIData& data) {
    UIClickableBase::update(data);
    for (const auto& look : m_states)
        if (look)
            updateLook(*look, data);
    // A phase only sets the progress of the looks, so it skips the measuring that other data
    // causes.
    if (!std::holds_alternative<UIPhase>(data))
        onLookChanged();
}

void UIButton::tick() {
    m_transformer.tick();
    m_currentState->tick();
}

void UIButton::arrangeImpl() {
    format().setMeasured({m_size.width, m_size.height});
}

// Doesn't ask for a new arrangement, so the neighbours keep their places even if the new look has another size.
void UIButton::onStateChanged() {
    m_transformer.setState(state());
    if (ButtonState* look = m_states[indexOf(state())].get(); look && look != m_currentState) {
        m_currentState = look;
        measure();
    }
    // Runs even if the look stays the same, because it also receives the state. Without a hovered
    // look, for example, the previous look is shown again with HOVERED.
    m_currentState->showIn(m_transformer.canvas(), state());
}

void UIButton::onLookChanged() {
    if (measure())
        needArrange();
}

bool UIButton::measure() {
    // Only a new width or height counts as a change. If the bounds move from x 0 to x 5 and stay
    // 80 by 30, the pivot and the hit area follow, but the result is false.
    const Rectangle before = std::exchange(m_size, m_currentState->bounds());
    m_transformer.setBounds(m_size);
    element().setHitArea(m_size);
    return m_size.width != before.width || m_size.height != before.height;
}

void UIButton::drawDebug(QuadBatch& canvas) const {
    UIClickableBase::drawDebug(canvas);
    m_currentState->drawDebug(canvas);
}

} // namespace quintfell
