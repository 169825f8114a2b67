#pragma once

namespace quintfell {

// The timing of the ranking's strip: it moves slot by slot, slowly at both ends and fast in the middle.
class NeighborsScroll {
public:
    // How many frames a step takes.
    struct Pace {
        int framesMin = 0;
        int framesMax = 0;
    };

    // Above 0 the strip moves up. No steps at all end with the first tick.
    void start(int steps, Pace pace);
    void stop() { *this = {}; }
    bool inProgress() const { return m_direction != 0; }

    // Answers the steps that were completed, with their sign.
    int tick();

    // Where the topmost panel stands.
    double calcOffsetY(double slotHeight) const;

private:
    int calcScrollStepFrames() const;

    Pace m_pace;
    int m_stepsRequested = 0;
    int m_stepsLeft = 0;
    int m_stepFrames = 0;
    int m_direction = 0;
    int m_counter = 0; // frames into the step
};

} // namespace quintfell
