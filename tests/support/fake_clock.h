#pragma once

#include "core/timers/clock.h"
#include "core/timers/timers.h"

namespace quintfell {

// While it lives, time passes only by what a test says.
class FakeClock {
public:
    FakeClock() {
        Clock::replace([this] { return m_now; });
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
    std::int64_t m_now = 1'000'000;
};

} // namespace quintfell
