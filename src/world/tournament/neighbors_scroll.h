#pragma once

namespace quintfell {

// The timing of the ranking when it scrolls. It moves slot by slot, slowly at the start and the end and fast in the
// middle.
class NeighborsScroll {
public:
    // The fewest and the most frames for one step.
    struct Pace {
        int framesMin = 0;
        int framesMax = 0;
    };

    // Starts to scroll by this many slots, upwards if the number is positive. With 0 steps, the scroll ends at the
    // first tick.
    void start(int steps, Pace pace);
    void stop() { *this = {}; }
    bool inProgress() const { return m_direction != 0; }

    // Returns the number of steps that this tick has completed. It is negative when scrolling down.
    int tick();

    // Returns the y coordinate of the topmost panel.
    double calcOffsetY(double slotHeight) const;

private:
    int calcScrollStepFrames() const;

    Pace m_pace;
    int m_stepsRequested = 0;
    int m_stepsLeft = 0;
    int m_stepFrames = 0;
    int m_direction = 0;
    int m_counter = 0; // frames since the current step began
};

} // namespace quintfell
