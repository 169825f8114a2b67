/*
 * Runs two clocks: m_serverTimer jumps to each time that the server sends, and m_localTime, which
 * callers read, follows it by small corrections in tick(). The first server time sets both, and
 * ticks before it do nothing.
 */
#include "servermodel/time_interpolator.h"

#include "core/timers/clock.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

namespace {

constexpr double CORRECTION_DIVIDER = 50;

// Returns the extra step for one tick: 10 for a lag of 500, 1 for 10, 0 for 2, -1 for -10 and -10
// for -500.
double correctionForLag(double lag) {
    if (std::abs(lag) >= CORRECTION_DIVIDER)
        return lag / CORRECTION_DIVIDER;
    if (lag > 2)
        return 1;
    return lag < 0 ? -1 : 0;
}

} // namespace

void TimeInterpolator::applyServerTime(std::uint64_t serverTime, std::int64_t messageTimestamp) {
    if (!m_lastTick) {
        m_serverTimer = m_localTime = static_cast<double>(serverTime);
        m_lastTick = Clock::now();
    }
    tick();
    // Adds the time that the message has waited since its arrival. If it came at 1000 and is
    // applied at 1030, a server time of 5000 becomes 5030.
    const std::int64_t waited = std::max<std::int64_t>(0, *m_lastTick - messageTimestamp);
    m_serverTimer = static_cast<double>(serverTime) + static_cast<double>(waited);
}

void TimeInterpolator::tick() {
    if (!m_lastTick)
        return;
    const std::int64_t now = Clock::now();
    const auto passed = static_cast<double>(now - *m_lastTick);
    m_lastTick = now;
    // The lag is taken before m_serverTimer advances, while both clocks stand at the previous
    // tick. With 16 passed and a lag of -5000, the sum is -84, so the clock stands still instead
    // of running backwards.
    m_localTime += std::max(0.0, passed + correctionForLag(m_serverTimer - m_localTime));
    m_serverTimer += passed;
}

} // namespace quintfell
