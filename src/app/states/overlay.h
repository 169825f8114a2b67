#pragma once

#include "core/math/geometry.h"

namespace quintfell {

// A screen state of the application. Exactly one state is current. For a change, the next state is made first, then
// done() of the old state is called, and then run() of the new one. A state ignores all calls that it doesn't override.
class IOverlay {
public:
    virtual ~IOverlay() = default;

    virtual void run() {}
    // Ends everything that affects other objects. The state is destroyed right afterwards.
    virtual void done() {}
    virtual void tick() {}

    // Called when the world has its first items.
    virtual void onGameReady() {}

    virtual void onFullScreen(bool /*on*/) {}
    virtual void onResize(Size /*stage*/) {}
    virtual void onNativeMouseUp() {}
    virtual void onMouseMove(Point /*place*/) {}
    virtual void onZooming(double /*factor*/, Point /*pivot*/) {}
    virtual void onActivate(bool /*active*/) {}
};

class DummyOverlay final : public IOverlay {};

} // namespace quintfell
