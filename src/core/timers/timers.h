#pragma once

#include <algorithm>
#include <cstdint>

namespace quintfell {

// A time that stands still during a frame, so that everyone who asks in one frame gets the same answer. The application
// advances it at the start of each frame. It begins at 1, which leaves 0 to timers that were not started.
class SynchroTimer {
public:
    enum class Unit { FRAMES, MILLISECONDS };

    explicit SynchroTimer(Unit unit, std::int64_t timePerFrame = 1, std::int64_t maxTimeInterval = 0) {
        init(unit, timePerFrame, maxTimeInterval);
    }

    // One that counts frames goes on by the time per frame in each; one that counts milliseconds follows the clock, by
    // no more than the longest interval at once when there is one. The time itself stays.
    void init(Unit unit, std::int64_t timePerFrame, std::int64_t maxTimeInterval = 0);

    std::int64_t time() const { return m_time; }

    // How far the last step led.
    std::int64_t delta() const { return m_delta; }

    void nextFrame();

    // Catches up with the clock within a frame.
    void adjust();

    // Leaves out what has passed on the clock since the last step.
    void skip();

    // Takes the last step back. Before the next step that can be done once.
    void revert();

    void setTime(std::int64_t time);

    // From the next step on, time goes by so many times as fast.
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

// Remembers when a delay will be over. It is a plain value that does nothing by itself: its owner asks it each frame.
// At the very moment of its end it is both busy and finished.
class BaseTimer {
public:
    explicit BaseTimer(const SynchroTimer& timer) : m_timer(&timer) {}

    void start(std::int64_t delay = 0) {
        m_total = std::max<std::int64_t>(delay, 0);
        m_finishTime = now() + m_total;
    }

    void stop() { m_finishTime = NOT_STARTED; }

    // Called in every frame of a pause, it keeps the rest of the delay as it is.
    void pause() { m_finishTime += started() ? delta() : 0; }

    bool started() const { return m_finishTime != NOT_STARTED; }
    bool busy() const { return now() <= m_finishTime; }
    bool finished() const { return started() && now() >= m_finishTime; }

    // How long ago it finished.
    std::int64_t time() const { return finished() ? now() - m_finishTime : 0; }

    std::int64_t timeRest() const { return std::max<std::int64_t>(m_finishTime - now(), 0); }

    // The delay that it was started with.
    std::int64_t total() const { return m_total; }

    // How far its time went on with the last step.
    std::int64_t delta() const { return m_timer->delta(); }

private:
    static constexpr std::int64_t NOT_STARTED = 0;

    std::int64_t now() const { return m_timer->time(); }

    const SynchroTimer* m_timer;
    std::int64_t m_finishTime = NOT_STARTED;
    std::int64_t m_total = 0;
};

// A timer that also tells how much of its delay has passed.
class BasePhaseTimer : public BaseTimer {
public:
    using BaseTimer::BaseTimer;

    std::int64_t elapsed() const { return started() ? total() - timeRest() : 0; }

    // From 0, also when it was not started, to 1.
    double phase() const;
};

// Counts frames.
class FrameTimer : public BaseTimer {
public:
    FrameTimer() : BaseTimer(globalTimer()) {}

    static SynchroTimer& globalTimer();
};

// Counts milliseconds.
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
