#pragma once

#include "core/math/geometry.h"
#include "platform/window/keystroke.h"

namespace quintfell {

// What the display root drives. Places and sizes are in stage units where nothing else is said.
class IGame {
public:
    virtual ~IGame() = default;

    // 30 times a second while the window can be seen.
    virtual void tick() = 0;

    virtual void onResize(Size stage) = 0;
    virtual void onMouseMove(Point place) = 0;

    // A press ended; in pixels of the window. Comes before the touch nodes hear of it.
    virtual void onNativeMouseUp(Point pixels) = 0;

    // Two fingers moved apart or together about a point.
    virtual void onZooming(double factor, Point pivot) = 0;

    // The game has the first word on a key. One that it takes reaches neither the focused node nor onKeystroke().
    virtual bool takeKeystroke(const Keystroke&) { return false; }

    virtual void onKeystroke(const Keystroke& keystroke) = 0;
    virtual void onFullScreen(bool on) = 0;
    virtual void onActivate(bool active) = 0;
};

} // namespace quintfell
