/*
 * Dispatches the signal when more than the period has passed, and never without a period.
 */
#include "ui/window/timer.h"

#include "core/timers/clock.h"

namespace quintfell {

void Timer::tick() {
    const std::int64_t now = Clock::now();
    if (!m_period || now - m_lastTick <= *m_period)
        return;
    m_lastTick = now;
    m_signal.dispatch();
}

} // namespace quintfell
