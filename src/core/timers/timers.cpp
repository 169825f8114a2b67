#include "core/timers/timers.h"

#include "core/timers/clock.h"

namespace quintfell {

void SynchroTimer::nextFrame() {
    if (m_unit == Unit::FRAMES) {
        ++m_time;
        return;
    }
    const std::int64_t clock = Clock::now();
    m_time += std::max<std::int64_t>(clock - m_clockPrev, 0);
    m_clockPrev = clock;
}

double BasePhaseTimer::phase() const {
    if (!started())
        return 0;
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
