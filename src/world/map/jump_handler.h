#pragma once

#include "core/math/geometry.h"

namespace quintfell {

// The progress of a movement that takes some frames. It is the sum of equal shares, which rounding may leave just below
// 1: so thirty frames take thirty-one ticks.
class StepPhase {
public:
    explicit StepPhase(double frames = 0) : m_share(frames > 0 ? 1 / frames : 1) {}

    // Advances by one frame and returns the progress, from 0 to 1.
    double tick() { return std::min(m_sum += m_share, 1.0); }
    bool complete() const { return m_sum >= 1; }

private:
    double m_share;
    double m_sum = 0;
};

// The way of the player's pin to the place of the boss: a straight line, taken in equal hops.
class JumpHandler {
public:
    JumpHandler() = default;
    JumpHandler(Point from, Point to, int framesPerJump, int jumpWidth, int jumpHeight);

    // Advances by one frame and returns the pin's new place.
    Point tick();
    bool complete() const { return m_phase.complete(); }

private:
    Point m_from;
    Point m_way;
    double m_hops = 1;
    int m_height = 0;
    StepPhase m_phase;
};

} // namespace quintfell
