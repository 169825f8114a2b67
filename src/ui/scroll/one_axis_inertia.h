#pragma once

#include "core/serialization/archive.h"
#include "ui/scroll/eased_way.h"

namespace quintfell {

// A coast along one axis: it slows by friction and a brake, and eases back when it has run past its range.
class OneAxisInertia {
public:
    // An axis that does not coast stays where it is let go, within its range.
    OneAxisInertia(const Archive& archive, bool coasts);

    void start(double displacement, double speed, double min, double max, double overRange);

    // In each frame: where the axis wants to be, and then what follows from where the content was really put.
    double tickMove();
    void tickState(double shown);

    bool active() const { return m_state != State::INACTIVE; }

private:
    enum class State { INACTIVE, INERTIA, EASING };

    void endInertia(double shown);

    bool cfg_coasts;
    double cfg_drag;
    double cfg_emergencyDrag; // on top of it, beyond the range
    double cfg_brake;
    double cfg_epsilon; // the least speed
    EasedWay m_wayBack;
    State m_state = State::INACTIVE;
    double m_place = 0;
    double m_speed = 0;
    double m_min = 0;
    double m_max = 0;
    double m_overRange = 0;
};

} // namespace quintfell
