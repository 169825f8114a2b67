#pragma once

#include "display/progress/progress.h"
#include "display/progress/sector.h"

#include <memory>

namespace quintfell {

// Counts frames while it is started. tick() returns true when the next step is due.
struct TestPace {
    bool tick();

    bool started = false;
    int delay = 10; // frames between two steps
    int frame = 0;
};

// A sector that grows step by step to a full circle. Then it starts again, with its start angle moved by one step.
class TestSector {
public:
    explicit TestSector(const Archive& archive) { m_sector.serialize(archive); }

    DisplayNode& node() { return m_sector.node(); }
    void tick();

    void start() { m_pace.started = true; }
    void stop() { m_pace = {.delay = m_pace.delay}; }
    void setDelay(int frames) { m_pace.delay = frames; }
    void setStep(int degrees) { m_stepDegrees = degrees; }
    void setStartAngle(double degrees) { m_angle1 = m_angle2 = degrees; }

private:
    Sector m_sector;
    TestPace m_pace;
    int m_stepDegrees = 5;
    double m_angle1 = 0;
    double m_angle2 = 0;
};

// A round progress indicator that fills step by step, again and again. It begins full.
class TestProgressSector {
public:
    explicit TestProgressSector(const Value& description);

    DisplayNode& node() { return m_progress->node(); }
    void tick();

    void start() { m_pace.started = true; }
    void stop() { m_pace.started = false; }
    void setProgress(double progress);

private:
    static constexpr double STEP = 0.05;

    std::unique_ptr<Progress> m_progress;
    TestPace m_pace;
    double m_currProgress = 0;
};

} // namespace quintfell
