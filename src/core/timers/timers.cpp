/*
 * Advances the times that timers compare their ends with. Both nextFrame() and adjust() end in
 * stepBy(), which changes the time and its delta together, so that revert() can subtract exactly
 * the last step.
 */
#include "core/timers/timers.h"

#include "core/logger/logger.h"
#include "core/timers/clock.h"

#include <cmath>
#include <utility>

namespace quintfell {

void SynchroTimer::init(Unit unit, std::int64_t timePerFrame, std::int64_t maxTimeInterval) {
    // A double holds 2^53 exactly, which matters because adjust() converts the limit.
    constexpr std::int64_t AS_LONG_AS_IT_TAKES = std::int64_t{1} << 53;
    m_unit = unit;
    m_timePerFrame = timePerFrame;
    m_maxTimeInterval = maxTimeInterval > 0 ? maxTimeInterval : AS_LONG_AS_IT_TAKES;
}

void SynchroTimer::nextFrame() {
    m_deltaPrev = m_delta;
    if (m_unit == Unit::FRAMES)
        stepBy(static_cast<std::int64_t>(std::trunc(m_timeSpeed * static_cast<double>(m_timePerFrame) + 0.5)));
    else
        adjust();
}

void SynchroTimer::adjust() {
    if (m_unit == Unit::FRAMES)
        return stepBy(0);
    const std::int64_t now = Clock::now();
    // The clock mark moves on even if the limit cuts the step, so the rest is dropped and not
    // caught up later. With a limit of 100, 250 passed milliseconds give a step of 100.
    const double passed = m_timeSpeed * static_cast<double>(now - std::exchange(m_clockPrev, now)) + 0.5;
    stepBy(static_cast<std::int64_t>(std::clamp(passed, 0.0, static_cast<double>(m_maxTimeInterval))));
}

void SynchroTimer::skip() {
    m_impossibleRevert = false;
    if (m_unit == Unit::FRAMES)
        return;
    m_clockPrev = Clock::now();
    m_delta = 0;
}

void SynchroTimer::revert() {
    if (m_impossibleRevert)
        Logger::error("[SynhroTimer][revert] m_impossibleRevert == true ");
    m_time -= m_delta;
    m_delta = m_deltaPrev;
    m_impossibleRevert = true;
}

void SynchroTimer::setTime(std::int64_t time) {
    m_time = time;
    // Otherwise the next adjust() would add the time before this call to the new time.
    m_clockPrev = Clock::now();
    stepBy(0);
}

void SynchroTimer::stepBy(std::int64_t delta) {
    m_time += delta;
    m_delta = delta;
    m_impossibleRevert = false;
}

double BasePhaseTimer::phase() const {
    if (!started())
        return 0;
    // A started timer without a delay counts as fully passed, which also avoids a division by 0.
    // With 10 of 40 left, the phase is 0.75.
    return total() == 0 ? 1 : 1 - static_cast<double>(timeRest()) / static_cast<double>(total());
}

SynchroTimer& FrameTimer::globalTimer() {
    static SynchroTimer timer(SynchroTimer::Unit::FRAMES);
    return timer;
}

SynchroTimer& RealTimer::globalTimer() {
    static SynchroTimer timer(SynchroTimer::Unit::MILLISECONDS);
    return timer;
}

} // namespace quintfell
