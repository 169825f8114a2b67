/*
 * Moves a place by a decaying speed, and then eases it back if it ended outside its range.
 * tickMove() proposes a place, and tickState() decides from the place really shown whether the
 * phase changes.
 */
#include "ui/scroll/one_axis_inertia.h"

#include "core/math/math_utils.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

OneAxisInertia::OneAxisInertia(const Archive& archive, bool coasts)
    : cfg_coasts(coasts),
      cfg_drag(archive.getNumber("drag", 0.95)),
      cfg_emergencyDrag(archive.getNumber("emergencyDrag", 0.6)),
      cfg_brake(archive.getNumber("brake", 2)),
      cfg_epsilon(archive.getNumber("epsilon", 4)),
      m_wayBack(readEasing(archive, "easingFunc", getEasingOrElse("easeOutQuint", {})),
                archive.getInteger("easingDurationMs", 600), archive.getNumber("easingStopThresholdInches", 0.02)) {}

void OneAxisInertia::start(double displacement, double speed, double min, double max, double overRange) {
    m_state = cfg_coasts && min < max ? State::INERTIA : State::INACTIVE;
    m_place = active() ? displacement : MathUtils::trimNumberEx(displacement, min, max);
    m_speed = speed;
    m_min = min;
    m_max = max;
    m_overRange = std::max(0.0, overRange);
}

double OneAxisInertia::tickMove() {
    if (m_state == State::EASING)
        return m_wayBack.value();
    if (m_state == State::INERTIA) {
        m_place += m_speed;
        m_speed *= cfg_drag;
        // The additional drag applies only while the content moves further out, not on its way
        // back.
        if (m_speed >= 0 ? m_place > m_max : m_place < m_min)
            m_speed *= cfg_emergencyDrag;
        // The brake reduces the size of the speed and stops at 0, so it can't reverse the
        // movement. With the default values a speed of 40 becomes 40 * 0.95 - 2 = 36.
        m_speed = std::copysign(std::max(0.0, std::abs(m_speed) - cfg_brake), m_speed);
    }
    return m_place;
}

void OneAxisInertia::tickState(double shown) {
    const bool isAtLimit = m_place >= m_max + m_overRange || m_place <= m_min - m_overRange;
    if (m_state == State::INERTIA && (isAtLimit || std::abs(m_speed) < cfg_epsilon))
        endInertia(shown);
    else if (m_state == State::EASING && m_wayBack.isOverAt(shown))
        m_state = State::INACTIVE;
}

void OneAxisInertia::endInertia(double shown) {
    // From now on this is the final place, which tickMove() returns once the easing is over.
    m_place = MathUtils::trimNumber(shown, m_min, m_max);
    m_state = m_place == shown ? State::INACTIVE : State::EASING;
    if (active())
        m_wayBack.start(m_place + std::copysign(m_overRange, shown - m_place), m_place, shown);
}

} // namespace quintfell
