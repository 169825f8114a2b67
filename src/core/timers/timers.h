#pragma once

#include <algorithm>
#include <cstdint>

namespace quintfell {

// A time that doesn't change during a frame. The application advances it at the start of each frame. It begins at 1,
// because 0 means that a timer wasn't started.
class SynchroTimer {
public:
    enum class Unit { FRAMES, MILLISECONDS };

    explicit SynchroTimer(Unit unit, std::int64_t timePerFrame = 1, std::int64_t maxTimeInterval = 0) {
        init(unit, timePerFrame, maxTimeInterval);
    }

    // Chooses how the time advances, without changing the current time. In frames, it advances by `timePerFrame` in
    // each frame. In milliseconds, it follows the clock, but by at most `maxTimeInterval` in one frame if that isn't 0.
    void init(Unit unit, std::int64_t timePerFrame, std::int64_t maxTimeInterval = 0);

    std::int64_t time() const { return m_time; }

    // The length of the last step.
    std::int64_t delta() const { return m_delta; }

    void nextFrame();

    // In milliseconds, catches up with the clock in the middle of a frame.
    void adjust();

    // Ignores the time that has passed on the clock since the last step.
    void skip();

    // Takes back the last step. Call this only once for each step.
    void revert();

    void setTime(std::int64_t time);

    // From the next step on, the time passes `factor` times as fast as normal.
    void setSpeed(double factor) { m_timeSpeed = factor; }

private:
    void stepBy(std::int64_t delta);

    Unit m_unit;
    std::int64_t m_timePerFrame;
    std::int64_t m_maxTimeInterval;
    std::int64_t m_time = 1;
    std::int64_t m_delta = 1;
    std::int64_t m_deltaPrev = 1;
    std::int64_t m_clockPrev = 0;
    double m_timeSpeed = 1;
    bool m_impossibleRevert = false;
};

// Remembers when a delay ends. A timer does nothing by itself; its owner checks it in each frame. At the exact time at
// which the delay ends, the timer is both busy and finished.
class BaseTimer {
public:
    explicit BaseTimer(const SynchroTimer& timer) : m_timer(&timer) {}

    void start(std::int64_t delay = 0) {
        m_total = std::max<std::int64_t>(delay, 0);
        m_finishTime = now() + m_total;
    }

    void stop() { m_finishTime = NOT_STARTED; }

    // Call this in every frame of a pause, so that the remaining time doesn't change.
    void pause() { m_finishTime += started() ? delta() : 0; }

    bool started() const { return m_finishTime != NOT_STARTED; }
    bool busy() const { return now() <= m_finishTime; }
    bool finished() const { return started() && now() >= m_finishTime; }

    // The time since the delay ended.
    std::int64_t time() const { return finished() ? now() - m_finishTime : 0; }

    std::int64_t timeRest() const { return std::max<std::int64_t>(m_finishTime - now(), 0); }

    // The whole delay.
    std::int64_t total() const { return m_total; }

    // The length of the last step of the timer's time.
    std::int64_t delta() const { return m_timer->delta(); }

private:
    static constexpr std::int64_t NOT_STARTED = 0;

    std::int64_t now() const { return m_timer->time(); }

    const SynchroTimer* m_timer;
    std::int64_t m_finishTime = NOT_STARTED;
    std::int64_t m_total = 0;
};

// A timer that also tells which part of its delay has passed.
class BasePhaseTimer : public BaseTimer {
public:
    using BaseTimer::BaseTimer;

    std::int64_t elapsed() const { return started() ? total() - timeRest() : 0; }

    // The part of the delay that has passed, from 0 to 1. Returns 0 if the timer wasn't started.
    double phase() const;
};

// Measures its delay in frames.
class FrameTimer : public BaseTimer {
public:
    FrameTimer() : BaseTimer(globalTimer()) {}

    static SynchroTimer& globalTimer();
};

// Measures its delay in milliseconds.
class RealTimer : public BaseTimer {
public:
    RealTimer() : BaseTimer(globalTimer()) {}

    static SynchroTimer& globalTimer();
};

class FramePhaseTimer : public BasePhaseTimer {
public:
    FramePhaseTimer() : BasePhaseTimer(FrameTimer::globalTimer()) {}
};

class RealPhaseTimer : public BasePhaseTimer {
public:
    RealPhaseTimer() : BasePhaseTimer(RealTimer::globalTimer()) {}
};

} // namespace quintfell
