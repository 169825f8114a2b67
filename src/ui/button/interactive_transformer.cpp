/*
 * Plays one of three distortions on a canvas node as the pointer state changes. setState chooses
 * the transition, and tick shows the current frame and then advances the distortion until it
 * completes. A completed push keeps its last frame for as long as the state is PUSHED, and the pop
 * starts after that. Pop and hover both end in rest, which removes the distortion.
 */
#include "ui/button/interactive_transformer.h"

#include "ui/state/ui_globals_cache.h"

namespace quintfell {

// The last argument is a pointer to a member of the global button options, so these are read only
// if the description lacks the key.
static Distortion readMovement(const Archive& archive, std::string_view key, auto usual) {
    if (archive.hasKey(key))
        return Distortion(archive.getDesc(key));
    return Distortion(UIGlobalsCache::instance().options().button().*usual);
}

InteractiveTransformer::InteractiveTransformer(const Archive& archive)
    : m_disabled(archive.getBool("disableTransform")),
      m_isPivotCustom(archive.hasKey("transformPivot")),
      m_pivot(archive.getPoint("transformPivot")),
      m_push(readMovement(archive, "pushTransform", &UIOptions::Button::push)),
      m_pop(readMovement(archive, "popTransform", &UIOptions::Button::pop)),
      m_hover(readMovement(archive, "hoverTransform", &UIOptions::Button::hover)) {}

void InteractiveTransformer::setBounds(const Rectangle& bounds) {
    if (!m_isPivotCustom)
        m_pivot = {bounds.x + bounds.width / 2, bounds.y + bounds.height / 2};
}

void InteractiveTransformer::setState(InteractiveState state) {
    if (m_disabled)
        return;
    // The state is stored even when no branch below applies. A release during PUSHING starts
    // nothing here, and tick picks it up from m_state later.
    const InteractiveState before = std::exchange(m_state, state);
    if (state == InteractiveState::PUSHED) {
        // A push interrupts a pop or a hover, but a repeated PUSHED doesn't restart a push that is
        // running or held.
        if (m_transition != Transition::PUSHING && m_transition != Transition::PUSHED)
            start(Transition::PUSHING, m_push);
    } else if (m_transition == Transition::PUSHED) {
        start(Transition::POPING, m_pop);
    } else if (m_transition == Transition::IDLE && state == InteractiveState::HOVERED && state != before) {
        start(Transition::HOVERING, m_hover);
    }
}

void InteractiveTransformer::tick() {
    switch (m_transition) {
    case Transition::PUSHING:
        if (!m_push.complete())
            return play(m_push);
        apply(m_push);
        m_transition = Transition::PUSHED;
        // Handles a release that came during the push. With PUSHED and then NORMAL, m_state is
        // NORMAL by now, so the pop starts at once. If the state is still PUSHED, this call
        // changes nothing.
        return setState(m_state);
    case Transition::POPING:
        return m_pop.complete() ? rest() : play(m_pop);
    case Transition::HOVERING:
        return m_hover.complete() ? rest() : play(m_hover);
    case Transition::IDLE:
    case Transition::PUSHED:
        return;
    }
}

void InteractiveTransformer::start(Transition transition, Distortion& movie) {
    m_transition = transition;
    movie.resetComplete();
}

void InteractiveTransformer::apply(const Distortion& movie) {
    const Transform* frame = movie.transformOrNull();
    // A distortion without a current frame hides the look, so rest has to make the canvas visible
    // again.
    m_canvas.setVisible(frame != nullptr);
    if (frame)
        m_canvas.setTransform(frame->around(m_pivot));
}

void InteractiveTransformer::play(Distortion& movie) {
    apply(movie);
    movie.tick();
}

void InteractiveTransformer::rest() {
    m_transition = Transition::IDLE;
    m_canvas.setTransform(Transform::EMPTY);
    m_canvas.setVisible(true);
}

} // namespace quintfell
