/*
 * Steps a number towards its target; the tick that ends the way dispatches finished() before
 * ticked().
 */
#include "game/tournament/tournament_tween.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quintfell {

void TournamentTween::reset(double value) {
    m_current = m_target = value;
    if (std::exchange(m_playing, false))
        m_finished.dispatch();
}

void TournamentTween::tick() {
    if (!m_playing)
        return;
    const double distance = std::abs(m_target - m_current);
    // With 0.15 and 10, a distance of 100 gives a step of 15, and 12 gives 10; the last 2 are
    // taken at once.
    if (distance >= m_tickMin)
        m_current += std::copysign(std::max(distance * m_tickPercent, m_tickMin), m_target - m_current);
    else
        finishAndStop();
    m_tickSignal.dispatch();
}

} // namespace quintfell
