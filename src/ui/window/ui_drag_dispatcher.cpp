#include "ui/window/ui_drag_dispatcher.h"

#include <utility>

namespace quintfell {

static Ref<UIDragDispatcher> currentDragDispatcher;

UIDragDispatcher::UIDragDispatcher(DisplayNode& root) : m_root(root) {
    currentDragDispatcher = *this;
}

UIDragDispatcher* UIDragDispatcher::instance() {
    return currentDragDispatcher.get();
}

bool UIDragDispatcher::isPointerOn(const DisplayNode& node) {
    return !currentDragDispatcher || node.contains(currentDragDispatcher->hoveredObjectOrNull());
}

void UIDragDispatcher::onMouseMove(Point place) {
    m_mousePos = place;
    m_hoveredObjectAliveTimer.stop();
    m_mouseMove.dispatch();
}

// Drops the remembered hovered object first, because the observers ask for the current one.
void UIDragDispatcher::onNativeMouseUp() {
    m_hoveredObjectAliveTimer.stop();
    m_mouseNativeUp.dispatch();
}

void UIDragDispatcher::tick() {
    if (std::exchange(m_scheduleDragMove, false))
        m_dragMove.dispatch();
}

const DisplayNode* UIDragDispatcher::hoveredObjectOrNull() {
    if (!m_hoveredObjectAliveTimer.busy()) {
        m_hoveredObject = m_root.hitTest(m_root.globalToLocal(m_mousePos));
        m_hoveredObjectAliveTimer.start(HOVER_OBJECT_ALIVE_PERIOD);
    }
    return m_hoveredObject.get();
}

} // namespace quintfell
