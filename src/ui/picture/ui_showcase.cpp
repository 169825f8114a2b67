/*
 * Runs a small state machine that swaps pictures. The first id goes from NONE straight to IDLE; a
 * later one leads through OUT, where finishOut() switches the picture, and IN back to IDLE. An
 * empty id ends in NONE after OUT. During a transition update() only stores m_wanted, and
 * finishOut() and finishIn() pick it up.
 */
#include "ui/picture/ui_showcase.h"

namespace quintfell {

UIShowcase::UIShowcase(const Archive& archive)
    : UILeafBase(archive, WHITE),
      m_inTransition(Distortion::createIfAny(nullptr, archive, "inTransition")),
      m_outTransition(Distortion::createIfAny(nullptr, archive, "outTransition")) {
    present(m_picture);
}

void UIShowcase::update(const UIData& data) {
    UILeafBase::update(data);
    const auto* id = std::get_if<std::string>(&data);
    if (!id || *id == m_wanted)
        return;
    m_wanted = *id;
    if (m_state == State::IDLE) {
        startTransition(State::OUT, m_outTransition.get());
    } else if (m_state == State::NONE) {
        switchPicture();
        finishIn();
    }
}

void UIShowcase::tick() {
    if (m_state == State::IN && step(m_inTransition.get()))
        finishIn();
    else if (m_state == State::OUT && step(m_outTransition.get()))
        finishOut();
    m_picture.tick();
}

void UIShowcase::switchPicture() {
    m_picture.setVisible(true);
    m_picture.switchResource(m_wanted);
}

void UIShowcase::startTransition(State state, Distortion* transition) {
    m_state = state;
    if (!transition)
        return;
    transition->resetComplete();
    // Applies the first position at once, so that a new picture isn't drawn at the old one's last
    // position until the next tick.
    apply(*transition);
}

void UIShowcase::apply(const Distortion& transition) {
    const Transform* transform = transition.transformOrNull();
    m_picture.setVisible(transform != nullptr);
    if (transform)
        m_picture.setTransform(*transform);
}

bool UIShowcase::step(Distortion* transition) {
    if (!transition)
        return true;
    // Applied before the check for completion, so that the final position is shown too. A missing
    // transition counts as over, which ends OUT at the next tick.
    apply(*transition);
    if (transition->complete())
        return true;
    transition->tick();
    return false;
}

// Checks the size again, because an arrangement during the transition has measured the moving picture.
void UIShowcase::finishIn() {
    // The id may have changed during IN. If A is shown and B, then C arrive during OUT, only C
    // enters; if D arrives while C enters, C leaves again as soon as it is in.
    if (!m_picture.basedOnSameResource(m_wanted))
        return startTransition(State::OUT, m_outTransition.get());
    m_state = State::IDLE;
    // Removes what the transitions left behind; without an "inTransition" the picture would
    // otherwise stay where the old one went out.
    m_picture.setTransform(Transform::EMPTY);
    checkSize();
}

void UIShowcase::finishOut() {
    if (m_wanted.empty()) {
        m_state = State::NONE;
        return m_picture.setVisible(false);
    }
    switchPicture();
    m_inTransition ? startTransition(State::IN, m_inTransition.get()) : finishIn();
}

} // namespace quintfell
