#pragma once

#include "core/serialization/archive.h"
#include "ui/scroll/eased_way.h"

namespace quintfell {

// A coasting movement along one axis. Friction and a brake slow it down, and it returns when it has left its range.
class OneAxisInertia {
public:
    // With `coasts` = false the content stays where it is released, within its range.
    OneAxisInertia(const Archive& archive, bool coasts);

    void start(double displacement, double speed, double min, double max, double overRange);

    // Call tickMove() in each frame to get the next place, and then tickState() with the place that the content really
    // got.
    double tickMove();
    void tickState(double shown);

    bool active() const { return m_state != State::INACTIVE; }

private:
    enum class State { INACTIVE, INERTIA, EASING };

    void endInertia(double shown);

    bool cfg_coasts;
    double cfg_drag;
    double cfg_emergencyDrag; // the additional drag outside the range
    double cfg_brake;
    double cfg_epsilon; // the lowest speed; a slower movement ends
    EasedWay m_wayBack;
    State m_state = State::INACTIVE;
    double m_place = 0;
    double m_speed = 0;
    double m_min = 0;
    double m_max = 0;
    double m_overRange = 0;
};

} // namespace quintfell
