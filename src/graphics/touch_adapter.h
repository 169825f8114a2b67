#pragma once

#include "core/math/geometry.h"

namespace quintfell {

// Gives meaning to the touches of one DisplayNodeTouch, which owns it: a tap, a hover, a drag. Places are in stage
// units; inside tells whether the pointer is over the node.
//
// What an adapter calls may end the node. The adapter then lives on until it returns, but it must ask ended() before it
// calls out again.
class ITouchAdapter {
public:
    ITouchAdapter() = default;
    ITouchAdapter(const ITouchAdapter&) = delete;
    ITouchAdapter& operator=(const ITouchAdapter&) = delete;
    virtual ~ITouchAdapter() = default;

    virtual void onPush(Point /*place*/) {}
    virtual void onMove(Point /*place*/, bool /*inside*/) {}
    virtual void onPop(Point /*place*/, bool /*inside*/) {}

    // A pointer moves over the node without being pressed, or has left it.
    virtual void onHover(Point /*place*/, bool /*inside*/) {}

    // Once a frame, for what takes time.
    virtual void tick() {}

protected:
    bool ended() const { return m_ended; }

private:
    friend class DisplayNodeTouch;

    bool m_ended = false;
};

} // namespace quintfell
