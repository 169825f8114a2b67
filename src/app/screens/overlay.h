#pragma once

#include "core/math/geometry.h"

namespace quintfell {

// One screen state of the application, of which exactly one is current. The next one is made while the one before is
// still current; then that one is done, and the new one runs. What a state doesn't override, it ignores.
class IOverlay {
public:
    virtual ~IOverlay() = default;

    virtual void run() {}
    // Ends what others would notice. The state is destroyed right after.
    virtual void done() {}
    virtual void tick() {}

    // The world has its first items.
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
