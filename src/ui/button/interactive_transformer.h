#pragma once

#include "display/animation/distortion.h"
#include "graphics/display_node.h"
#include "ui/button/interactive_state.h"

namespace quintfell {

// Animates the look of a button around a pivot, when it is pushed, released or hovered. The animation of a push always
// plays to its end, so that even the shortest tap is visible.
class InteractiveTransformer {
public:
    explicit InteractiveTransformer(const Archive& archive);

    // The parent for the look. It ignores touches.
    DisplayNode& canvas() { return m_canvas; }

    void setState(InteractiveState state);

    // Sets the bounds of the look. Their middle is the pivot, unless the description gives one.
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
