#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

static Ref<UIDragDispatcher> currentDragDispatcher;

UIDragDispatcher::UIDragDispatcher(DisplayNode& root) : m_root(root) {
    currentDragDispatcher = *this;
}

UIDragDispatcher* UIDragDispatcher::instance() {
    return currentDragDispatcher.get();
}

void UIDragDispatcher::onMouseMove(Point place) {
    m_mousePos = place;
    m_hoveredObjectAliveTimer.stop();
}

const DisplayNode* UIDragDispatcher::hoveredObjectOrNull() {
    if (!m_hoveredObjectAliveTimer.busy()) {
        m_hoveredObject = m_root.hitTest(m_root.globalToLocal(m_mousePos));
        m_hoveredObjectAliveTimer.start(HOVER_OBJECT_ALIVE_PERIOD);
    }
    return m_hoveredObject.get();
}

} // namespace quintfell
