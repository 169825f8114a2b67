#pragma once

#include "core/events/signal.h"
#include "core/timers/timers.h"
#include "graphics/display_node.h"

namespace quintfell {

// What controls may know of the pointer beyond their own touches. A screen state that shows windows makes one beside
// its window manager, and passes on the moves and releases that it is told of.
class UIDragDispatcher : public Referable {
public:
    // It is the instance from now on. The root must outlive it.
    explicit UIDragDispatcher(DisplayNode& root);

    // None between two screen states.
    static UIDragDispatcher* instance();

    void onMouseMove(Point place);
    void onNativeMouseUp() { m_mouseNativeUp.dispatch(); }

    // A press has ended, wherever. The touch nodes have not heard of it yet.
    IObservable& mouseNativeUp() { return m_mouseNativeUp; }

    // The topmost thing under the pointer. While the pointer rests, one search serves for many frames.
    const DisplayNode* hoveredObjectOrNull();

private:
    static constexpr int HOVER_OBJECT_ALIVE_PERIOD = 20; // frames

    DisplayNode& m_root;
    Point m_mousePos;
    Ref<const DisplayNode> m_hoveredObject;
    FrameTimer m_hoveredObjectAliveTimer;
    Signal m_mouseNativeUp;
};

} // namespace quintfell
