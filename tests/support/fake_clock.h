#pragma once

#include "core/timers/clock.h"
#include "core/timers/timers.h"

namespace quintfell {

// While it lives, time passes only by what a test says. The next one begins a minute after the last, as clocks don't go
// back: what lasts for the whole run, such as a guard on hasty taps, would else hold for ages.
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

    // One frame of the application, so many milliseconds after the one before.
    void nextFrame(std::int64_t milliseconds = 33) {
        advance(milliseconds);
        FrameTimer::globalTimer().nextFrame();
        RealTimer::globalTimer().nextFrame();
    }

private:
    static inline std::int64_t m_now = 1'000'000;
};

} // namespace quintfell
