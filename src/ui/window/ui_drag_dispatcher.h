#pragma once

#include "core/events/signal.h"
#include "core/timers/timers.h"
#include "graphics/display_node.h"
#include "ui/scroll/scroll_drag_adapter.h"

namespace quintfell {

// Gives controls information about the pointer beyond their own touches. A screen state with windows makes one together
// with its window manager, and passes on all moves and releases. If a drag adapter has it as its listener, it also
// publishes those drags.
class UIDragDispatcher : public Referable, public IScrollDragListener {
public:
    // Becomes the current instance. The root must outlive it.
    explicit UIDragDispatcher(DisplayNode& root);

    // Null between two screen states and in a state without windows, such as the login.
    static UIDragDispatcher* instance();

    // Returns whether the topmost node under the pointer is this one or lies inside it. Ask this before a press on the
    // node takes effect, because the node may have moved or been covered by now. Also returns true if there is no
    // instance.
    static bool isPointerOn(const DisplayNode& node);

    void onMouseMove(Point place);
    void onNativeMouseUp();
    void onResize() { m_scheduleDragMove = true; }

    // Call this once a frame, after the windows' tick.
    void tick();

    // In stage coordinates.
    Point mousePos() const { return m_mousePos; }
    IObservable& mouseMoveSignal() { return m_mouseMove; }

    // Fires when a press has ended anywhere, before the touch nodes learn of it.
    IObservable& mouseNativeUp() { return m_mouseNativeUp; }

    // All movements within a frame are reported once. A new size of the stage is reported as a movement too.
    IObservable& dragStartSignal() { return m_dragStart; }
    IObservable& dragMoveSignal() { return m_dragMove; }
    IObservable& dragFinishSignal() { return m_dragFinish; }

    void onDragStart(Point) override { m_dragStart.dispatch(); }
    void onDragMove(Point) override { m_scheduleDragMove = true; }
    void onDragFinish(Point) override { m_dragFinish.dispatch(); }

    // Returns the topmost node under the pointer. While the pointer rests, the result is reused for some frames.
    const DisplayNode* hoveredObjectOrNull();

private:
    static constexpr int HOVER_OBJECT_ALIVE_PERIOD = 20; // in frames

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
