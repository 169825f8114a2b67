#pragma once

#include "core/serialization/archive.h"
#include "core/timers/timers.h"

#include <optional>

namespace quintfell {

// How a drag goes on when the finger has let go. While the finger is down it measures the speed; afterwards the adapter
// asks it for a step in every frame. All places are displacements since the push.
class ScrollBehaviourBase : public Creatable {
public:
    struct Release {
        Point displacement;
        std::optional<Rectangle> range;
        Point overRange; // how far beyond the range the content may go
        Size block;
    };

    struct Step {
        Point displacement;
        std::optional<Point> end; // with the last step: where the content stays
    };

    explicit ScrollBehaviourBase(const Archive& archive);

    void onPush(Point displacement);
    void onMove(Point displacement) { m_current = displacement; }

    // Once a frame while the finger is down.
    void measureSpeed();

    void onPop(const Release& release);

    // Sets out for a neighbouring page, so far away. False when the behaviour knows no pages.
    bool turnPage(double way);

    virtual Step coast() = 0;

protected:
    virtual void start(const Release& release) = 0;
    virtual bool startPage(double /*way*/) { return false; }

    // In units a frame.
    Point speed() const { return m_speed; }

    // Since the push; 0 within its frame.
    double framesPerMillisecond() const;

    // Content that lay outside its range at the push, and has set out toward it, is put on its near edge.
    Point corrected(Point displacement) const;

private:
    double cfg_smoothingFactor;
    Point m_last;
    Point m_current;
    Point m_speed;
    Rectangle m_range; // empty when there is none
    FrameTimer m_frames;
    RealTimer m_time;
};

} // namespace quintfell
