#pragma once

#include "core/serialization/archive.h"
#include "core/timers/timers.h"

#include <optional>

namespace quintfell {

// The movement of dragged content after the release. During the drag it measures the speed. After the release the
// adapter asks it for a step in every frame. All places are displacements, as in IScrollDragListener.
class ScrollBehaviourBase : public Creatable {
public:
    struct Release {
        Point displacement;
        std::optional<Rectangle> range;
        Point overRange; // the distance by which the content may leave its range
        Size block;
    };

    struct Step {
        Point displacement;
        std::optional<Point> end; // only set in the last step: the final place of the content
    };

    explicit ScrollBehaviourBase(const Archive& archive);

    void onPush(Point displacement);
    void onMove(Point displacement) { m_current = displacement; }

    // Call this once a frame during the drag.
    void measureSpeed();

    void onPop(const Release& release);

    // Begins to move to a neighbouring page at this distance. Returns false if the behaviour has no pages.
    bool turnPage(double way);

    virtual Step coast() = 0;

protected:
    virtual void start(const Release& release) = 0;
    virtual bool startPage(double /*way*/) { return false; }

    // In units per frame.
    Point speed() const { return m_speed; }

    // The average since the push; 0 within the frame of the push.
    double framesPerMillisecond() const;

    // Returns the displacement. If the content was outside its range at first, has moved towards it and is still
    // outside, returns the nearest edge of the range instead.
    Point corrected(Point displacement) const;

private:
    double cfg_smoothingFactor;
    Point m_last;
    Point m_current;
    Point m_speed;
    Rectangle m_range; // empty if there is no range
    FrameTimer m_frames;
    RealTimer m_time;
};

} // namespace quintfell
