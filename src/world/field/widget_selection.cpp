/*
 * Plays the ring's entry or exit animation on one node. A change of state builds a new animation
 * there, which tick() then drives.
 */
#include "world/field/widget_selection.h"

#include "display/skeleton/skeleton_animation.h"

namespace quintfell {

WidgetSelection::WidgetSelection(const Archive& description) {
    update(description);
}

WidgetSelection::~WidgetSelection() = default;

void WidgetSelection::update(const Archive& description) {
    cfg_animIn = description.getString("animIn");
    cfg_animOut = description.getString("animOut");
    // An inactive ring isn't restarted, or a style change would play "animOut" for a ring that
    // isn't there.
    if (m_active)
        restart();
}

void WidgetSelection::toggle(bool active) {
    if (std::exchange(m_active, active) != active)
        restart();
}

void WidgetSelection::restart() {
    m_animation = SkeletonAnimation::create(m_active ? cfg_animIn : cfg_animOut, false);
    m_animation->attachTo(m_node);
}

void WidgetSelection::tick() {
    // A finished "animIn" is kept, since its last frame is the picture of the selected state.
    if (m_animation && !m_active && m_animation->complete())
        m_animation.reset();
    if (m_animation)
        m_animation->tick();
}

} // namespace quintfell
