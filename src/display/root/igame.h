#pragma once

#include "core/math/geometry.h"
#include "platform/window/keystroke.h"

namespace quintfell {

// The game, as the display root sees it. Places and sizes are in stage units unless a comment says otherwise.
class IGame {
public:
    virtual ~IGame() = default;

    // Called up to 30 times a second while the window is visible.
    virtual void tick() = 0;

    virtual void onResize(Size stage) = 0;
    virtual void onMouseMove(Point place) = 0;

    // Called when a press has ended, before the touch nodes learn of it. The place is in pixels of the window.
    virtual void onNativeMouseUp(Point pixels) = 0;

    // Called when two fingers zoom around a point. Root switches off multi-touch, so this doesn't happen in the game.
    virtual void onZooming(double factor, Point pivot) = 0;

    // Called first for each key. If this returns true, neither the focused node nor onKeystroke() gets the key.
    virtual bool takeKeystroke(const Keystroke&) { return false; }

    virtual void onKeystroke(const Keystroke& keystroke) = 0;
    virtual void onFullScreen(bool on) = 0;
    virtual void onActivate(bool active) = 0;
};

} // namespace quintfell
