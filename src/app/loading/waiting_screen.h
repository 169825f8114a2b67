#pragma once

#include "app/loading/backdrop.h"
#include "display/animation/composite_animation.h"

#include <optional>

namespace quintfell {

// The darkened background picture, with a turning wheel while the game waits for its server.
class WaitingScreen {
public:
    WaitingScreen(DisplayNode& canvas, Size stage);

    void startWheel();
    void tick();
    void onResize(Size stage);

private:
    void placeWheel();

    DisplayNode& m_canvas;
    Size m_stage;
    Backdrop m_backdrop;
    std::optional<CompositeAnimation> m_wheel;
};

} // namespace quintfell
