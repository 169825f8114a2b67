#pragma once

#include "core/math/geometry.h"

namespace quintfell {

// Turns the touches of a DisplayNodeTouch, which owns the adapter, into taps, hovers or drags. Places are in stage
// units; `inside` tells whether the pointer is over the node.
//
// A callback may destroy the node. The adapter then still lives until its current function returns, but it must check
// ended() before it calls any further callback.
class ITouchAdapter {
public:
    ITouchAdapter() = default;
    ITouchAdapter(const ITouchAdapter&) = delete;
    ITouchAdapter& operator=(const ITouchAdapter&) = delete;
    virtual ~ITouchAdapter() = default;

    virtual void onPush(Point /*place*/) {}
    virtual void onMove(Point /*place*/, bool /*inside*/) {}
    virtual void onPop(Point /*place*/, bool /*inside*/) {}

    // Called when a pointer moves over the node without being pressed, and when it has left the node.
    virtual void onHover(Point /*place*/, bool /*inside*/) {}

    // Called once a frame, for adapters that measure time.
    virtual void tick() {}

protected:
    bool ended() const { return m_ended; }

private:
    friend class DisplayNodeTouch;

    bool m_ended = false;
};

} // namespace quintfell
