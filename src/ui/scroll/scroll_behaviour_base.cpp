/*
 * Measures the speed of a drag and keeps the range for the coast after it. onPush() resets the
 * measurement, onMove() and measureSpeed() feed it, and onPop() or turnPage() must set the range
 * before coast() uses corrected().
 */
#include "ui/scroll/scroll_behaviour_base.h"

namespace quintfell {

ScrollBehaviourBase::ScrollBehaviourBase(const Archive& archive)
    : cfg_smoothingFactor(archive.getNumber("smoothingFactor", 0.4)) {}

void ScrollBehaviourBase::onPush(Point displacement) {
    m_last = m_current = displacement;
    m_speed = {};
    m_frames.start();
    m_time.start();
}

void ScrollBehaviourBase::measureSpeed() {
    // With a factor of 0.4, a move by 10 from rest gives a speed of 6, and a frame without
    // movement then lowers it to 2.4.
    m_speed = m_speed * cfg_smoothingFactor + (m_current - m_last) * (1 - cfg_smoothingFactor);
    m_last = m_current;
}

void ScrollBehaviourBase::onPop(const Release& release) {
    m_range = release.range.value_or(Rectangle{});
    start(release);
}

bool ScrollBehaviourBase::turnPage(double way) {
    // The range of an earlier drag would otherwise correct the places of the page turn.
    m_range = {};
    return startPage(way);
}

double ScrollBehaviourBase::framesPerMillisecond() const {
    return m_time.time() == 0 ? 0 : static_cast<double>(m_frames.time()) / static_cast<double>(m_time.time());
}

static double ontoNearEdge(double way, double min, double max) {
    if (max <= min)
        return way;
    // The drag began at 0, so a range from 50 to 200 means that the content was outside. A way of
    // 30 becomes 50, but -30 leads away and stays.
    if (way > 0 && way < min)
        return min;
    return way < 0 && way > max ? max : way;
}

Point ScrollBehaviourBase::corrected(Point displacement) const {
    return {ontoNearEdge(displacement.x, m_range.x, m_range.right()),
            ontoNearEdge(displacement.y, m_range.y, m_range.bottom())};
}

} // namespace quintfell
