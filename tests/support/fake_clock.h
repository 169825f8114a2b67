#pragma once

#include "core/timers/clock.h"
#include "core/timers/timers.h"

namespace quintfell {

// While this exists, time only passes when the test advances it. Each new clock starts a minute after the last, because
// time must not go back: objects that outlive a test, such as a static ActionGuard, would then block for ages.
class FakeClock {
public:
    FakeClock() {
        advance(60'000);
        Clock::replace([] { return m_now; });
        RealTimer::globalTimer().nextFrame();
    }
    FakeClock(const FakeClock&) = delete;
    FakeClock& operator=(const FakeClock&) = delete;
    ~FakeClock() { Clock::replace(nullptr); }

    void advance(std::int64_t milliseconds) { m_now += milliseconds; }

    // Advances the clock by the time of one frame, and updates the application's timers as a new frame does.
    void nextFrame(std::int64_t milliseconds = 33) {
        advance(milliseconds);
        FrameTimer::globalTimer().nextFrame();
        RealTimer::globalTimer().nextFrame();
    }

private:
    static inline std::int64_t m_now = 1'000'000;
};

} // namespace quintfell
