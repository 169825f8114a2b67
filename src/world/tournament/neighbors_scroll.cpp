/*
 * Counts the frames since start() and turns them into completed steps in tick() and an offset in
 * calcOffsetY(), until no step is left and all fields are cleared.
 */
#include "world/tournament/neighbors_scroll.h"

#include "core/math/numbers.h"

#include <cmath>

namespace quintfell {

void NeighborsScroll::start(int steps, Pace pace) {
    m_pace = pace;
    m_direction = steps > 0 ? 1 : -1;
    m_stepsLeft = m_stepsRequested = std::abs(steps);
    m_stepFrames = calcScrollStepFrames();
    m_counter = 0;
}

int NeighborsScroll::tick() {
    int shift = 0;
    ++m_counter;
    while (m_counter > m_stepFrames && m_stepsLeft > 0) {
        --m_stepsLeft;
        shift += m_direction;
        m_counter -= m_stepFrames;
        m_stepFrames = calcScrollStepFrames();
    }
    if (m_stepsLeft == 0)
        stop();
    return shift;
}

double NeighborsScroll::calcOffsetY(double slotHeight) const {
    const double moved = m_stepFrames > 0 ? m_counter * slotHeight / m_stepFrames : 0;
    // Downwards, the column starts at -slotHeight and moves towards 0.
    return m_direction < 0 ? moved - slotHeight : -moved;
}

int NeighborsScroll::calcScrollStepFrames() const {
    // This is 1 at the start and 0 in the middle: with 4 steps and a pace of 2 to 10 frames, the
    // steps take 10, 6, 2 and 6 frames.
    const double fromMiddle = m_stepsRequested > 0 ? std::abs(2.0 * m_stepsLeft / m_stepsRequested - 1) : 0;
    return m_pace.framesMin + toInt32((m_pace.framesMax - m_pace.framesMin) * fromMiddle);
}

} // namespace quintfell
