#pragma once

#include "display/animation/distortion.h"
#include "graphics/display_node.h"
#include "ui/button/interactive_state.h"

namespace quintfell {

// Moves the look of a button about a pivot: it sinks when pushed, springs back when let go, and stirs when the pointer
// comes over it. A push always plays to its end, so that the shortest tap is seen.
class InteractiveTransformer {
public:
    explicit InteractiveTransformer(const Archive& archive);

    // Holds the look, and takes no touches.
    DisplayNode& canvas() { return m_canvas; }

    void setState(InteractiveState state);

    // Its middle is the pivot, unless the description names one.
    void setBounds(const Rectangle& bounds);

    void tick();

private:
    enum class Transition { IDLE, PUSHING, PUSHED, POPING, HOVERING };

    void start(Transition transition, Distortion& movie);
    void apply(const Distortion& movie);
    void play(Distortion& movie);
    void rest();

    bool m_disabled;
    bool m_isPivotCustom;
    Point m_pivot;
    Distortion m_push;
    Distortion m_pop;
    Distortion m_hover;
    Transition m_transition = Transition::IDLE;
    InteractiveState m_state = InteractiveState::NORMAL;
    DisplayNodePassive m_canvas;
};

} // namespace quintfell
