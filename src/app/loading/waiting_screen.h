#pragma once

#include "app/loading/backdrop.h"
#include "display/animation/composite_animation.h"

#include <optional>

namespace quintfell {

// The darkened background picture, with a turning wheel while the game waits for its server. Whatever is attached to
// the canvas later covers both.
class WaitingScreen {
public:
    WaitingScreen(DisplayNode& canvas, Size stage);

    void startWheel();
    void tick();
    void onResize(Size stage);

private:
    void placeWheel();

    Size m_stage;
    DisplayNode m_layer;
    Backdrop m_backdrop;
    std::optional<CompositeAnimation> m_wheel;
};

} // namespace quintfell
