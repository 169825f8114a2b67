/*
 * Plays one skeleton animation at a time and picks the next one by state. play() replaces the
 * running animation and sets the state, and tick() notices the completion: an interlude gives way
 * to the idle animation, a completed idle animation is removed if so configured, and nothing
 * follows the exit. update() and handleWindowClosing() switch animations between the frames.
 */
#include "ui/picture/ui_skeleton.h"

#include "core/math/numbers.h"

namespace quintfell {

UISkeleton::UISkeleton(const Archive& archive)
    : UILeafBase(archive, 0xFFFF80),
      cfg_outAnimation(archive.getString("outAnimation")),
      cfg_effectAnimation(archive.getString("effectAnimation")),
      cfg_cyclic(archive.getBool("cyclic")),
      cfg_removeWhenComplete(archive.getBool("removeWhenComplete")),
      cfg_transform(archive.getTransform("transform")),
      m_idleAnimation(archive.getString("animation")) {
    if (archive.hasKey("color"))
        cfg_color = toUInt32(archive.getNumber("color"));
    const std::string entrance = archive.getString("inAnimation");
    entrance.empty() ? startIdle() : play(State::INTERLUDE, entrance);
}

Size UISkeleton::measure() const {
    return m_current ? sizeOf(m_current->node().getBoundsInParent()) : Size{};
}

void UISkeleton::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* id = std::get_if<std::string>(&data)) {
        m_idleAnimation = *id;
        // In the other states the new id is only stored, and startIdle() reads it when the
        // interlude has completed.
        if (m_state == State::IDLE)
            startIdle();
        checkSize();
    } else if (std::holds_alternative<UIEffectRequest>(data) && m_state != State::OUT && !cfg_effectAnimation.empty()) {
        play(State::INTERLUDE, cfg_effectAnimation);
    }
}

void UISkeleton::handleWindowClosing() {
    if (!cfg_outAnimation.empty())
        play(State::OUT, cfg_outAnimation);
}

void UISkeleton::tick() {
    if (!visible() || !m_current)
        return;
    // Completion is checked before the animation advances, so the successor gets its first tick in
    // this same frame.
    if (m_current->complete() && m_state == State::INTERLUDE)
        startIdle();
    else if (m_current->complete() && m_state == State::IDLE && cfg_removeWhenComplete)
        m_current.reset();
    if (m_current)
        m_current->tick();
}

void UISkeleton::startIdle() {
    play(State::IDLE, m_idleAnimation);
}

void UISkeleton::play(State state, const std::string& id) {
    m_state = state;
    // Only the idle animation can be cyclic, because tick() waits for the completion of an
    // interlude.
    m_current = id.empty() ? nullptr : SkeletonAnimation::create(id, state == State::IDLE && cfg_cyclic);
    if (!m_current)
        return;
    m_current->setTransform(cfg_transform);
    if (cfg_color)
        m_current->applyColor(*cfg_color);
    present(*m_current);
}

} // namespace quintfell
