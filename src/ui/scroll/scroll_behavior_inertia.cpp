/*
 * Runs an independent coast for each axis and joins both into one step. The axes propose their
 * places, the base class corrects them, and the axes then learn the corrected result.
 */
#include "ui/scroll/scroll_behavior_inertia.h"

#include <limits>

namespace quintfell {

ScrollBehaviorInertia::ScrollBehaviorInertia(const Archive& archive)
    : ScrollBehaviourBase(archive),
      m_inertiaX(archive.getDesc("horizontal"), archive.hasKey("horizontal")),
      m_inertiaY(archive.getDesc("vertical"), archive.hasKey("vertical")) {}

void ScrollBehaviorInertia::start(const Release& release) {
    constexpr double ALL = std::numeric_limits<double>::max();
    // Half of the greatest number on either side keeps right() and bottom() from overflowing.
    const Rectangle range = release.range.value_or(Rectangle{-ALL / 2, -ALL / 2, ALL, ALL});
    m_inertiaX.start(release.displacement.x, speed().x, range.x, range.right(), release.overRange.x);
    m_inertiaY.start(release.displacement.y, speed().y, range.y, range.bottom(), release.overRange.y);
}

ScrollBehaviourBase::Step ScrollBehaviorInertia::coast() {
    const Point place{m_inertiaX.tickMove(), m_inertiaY.tickMove()};
    Step step{.displacement = corrected(place)};
    m_inertiaX.tickState(step.displacement.x);
    m_inertiaY.tickState(step.displacement.y);
    // A correction means that the content has come back to an edge from outside, which ends both
    // axes. Otherwise the slower axis decides.
    if (step.displacement != place || (!m_inertiaX.active() && !m_inertiaY.active()))
        step.end = step.displacement;
    return step;
}

} // namespace quintfell
