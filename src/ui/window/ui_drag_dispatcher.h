#pragma once

#include "core/events/signal.h"
#include "core/timers/timers.h"
#include "graphics/display_node.h"
#include "ui/scroll/scroll_drag_adapter.h"

namespace quintfell {

// What controls may know of the pointer beyond their own touches. A screen state that shows windows makes one beside
// its window manager, and passes on the moves and releases that it is told of. Where it is the listener of a drag
// adapter, anybody can follow the drags.
class UIDragDispatcher : public Referable, public IScrollDragListener {
public:
    // It is the instance from now on. The root must outlive it.
    explicit UIDragDispatcher(DisplayNode& root);

    // None between two screen states.
    static UIDragDispatcher* instance();

    // Whether the topmost thing under the pointer is the node or lies inside it. A press that began there has ended
    // when something else covers it. Without an instance nothing does.
    static bool isPointerOn(const DisplayNode& node);

    void onMouseMove(Point place);
    void onNativeMouseUp();
    void onResize() { m_scheduleDragMove = true; }

    // Once a frame, after the windows.
    void tick();

    // On the stage.
    Point mousePos() const { return m_mousePos; }
    IObservable& mouseMoveSignal() { return m_mouseMove; }

    // A press has ended, wherever. The touch nodes have not heard of it yet.
    IObservable& mouseNativeUp() { return m_mouseNativeUp; }

    // All moves of a frame are told as one, and so is a new size of the stage.
    IObservable& dragStartSignal() { return m_dragStart; }
    IObservable& dragMoveSignal() { return m_dragMove; }
    IObservable& dragFinishSignal() { return m_dragFinish; }

    void onDragStart(Point) override { m_dragStart.dispatch(); }
    void onDragMove(Point) override { m_scheduleDragMove = true; }
    void onDragFinish(Point) override { m_dragFinish.dispatch(); }

    // The topmost thing under the pointer. While the pointer rests, one search serves for many frames.
    const DisplayNode* hoveredObjectOrNull();

private:
    static constexpr int HOVER_OBJECT_ALIVE_PERIOD = 20; // frames

    DisplayNode& m_root;
    Point m_mousePos;
    Ref<const DisplayNode> m_hoveredObject;
    FrameTimer m_hoveredObjectAliveTimer;
    bool m_scheduleDragMove = false;
    Signal m_mouseNativeUp;
    Signal m_mouseMove;
    Signal m_dragStart;
    Signal m_dragMove;
    Signal m_dragFinish;
};

} // namespace quintfell
