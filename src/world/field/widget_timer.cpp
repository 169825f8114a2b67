/*
 * Ties one entry of the shared process list to a window on a node of its own. The node is visible
 * only while the timer is both filled and switched on. That is why setup() and clear() end by
 * calling toggle() with the unchanged m_visible: it applies the new m_empty.
 */
#include "world/field/widget_timer.h"

#include "game/game_process_list.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

namespace quintfell {

WidgetTimer::WidgetTimer(DisplayNode& container, std::string_view windowId, std::int32_t itemId, std::string processId,
                         GameProcessList& processes)
    : m_processId(std::move(processId)), m_processes(processes) {
    m_node.setVisible(false);
    m_node.attachTo(container, 0);
    const Archive context = Archive().with("^process", m_processId).with("^itemId", itemId);
    m_view = UIDispatcher::instance()->createWindow(windowId, {.context = context});
    if (!m_view)
        return;
    // Keeps the window at the origin of m_node, so setOffset() can place it by moving the node
    // alone.
    m_arranged = m_view->setOnResUpdateCallBack([this] { m_view->move(0, 0); });
    m_view->arrange();
    m_view->attachTo(m_node);
}

void WidgetTimer::close() {
    UIWindow::end(m_view);
    clear();
}

void WidgetTimer::setup(std::optional<ItemTimer> timer, TimerBoost boost, std::string displayName) {
    m_empty = false;
    m_processes.update(m_processId, std::move(timer), std::move(boost), std::move(displayName));
    toggle(m_visible);
}

void WidgetTimer::clear() {
    m_empty = true;
    m_processes.remove(m_processId);
    toggle(m_visible);
}

void WidgetTimer::toggle(bool visible) {
    m_visible = visible;
    m_node.setVisible(m_visible && !m_empty);
}

} // namespace quintfell
