#pragma once

#include "core/math/geometry.h"

namespace quintfell {

// How far a movement of some frames has come. It adds up its shares, so that thirty frames take thirty-one ticks.
class StepPhase {
public:
    explicit StepPhase(double frames = 0) : m_share(frames > 0 ? 1 / frames : 1) {}

    // From 0 to 1.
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

    // Answers where the pin is now.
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
