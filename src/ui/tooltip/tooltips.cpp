/*
 * Keeps one current and one pending tooltip. A pending handler becomes current in tick() when its
 * delay is over, and all changes of the current one go through makeCurrent(), which tells the
 * listeners.
 */
#include "ui/tooltip/tooltips.h"

#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

namespace quintfell {

Rectangle TooltipHandler::getGlobalBound() const {
    const Point origin = owner ? owner->localToGlobal() : Point{};
    return {origin.x, origin.y, ownerSize.width, ownerSize.height};
}

bool Tooltips::isRegistered(const Handler& handler) const {
    return handler && (handler == m_current || handler == m_pending);
}

void Tooltips::safeRegister(const Handler& handler, int delayMs) {
    // Registering the same handler again doesn't restart its delay.
    if (isRegistered(handler))
        return;
    if (delayMs == 0) {
        m_pending.reset();
        return makeCurrent(handler);
    }
    m_pending = handler;
    m_delay.start(delayMs);
}

void Tooltips::safeUnregister(const Handler& handler) {
    safeUpdate(handler, nullptr);
}

void Tooltips::safeUpdate(const Handler& old, const Handler& fresh) {
    if (!old || old == fresh)
        return;
    // A pending tooltip is swapped without touching the delay, so the time already waited still
    // counts. A null replacement removes the tooltip.
    if (old == m_pending)
        m_pending = fresh;
    else if (old == m_current)
        makeCurrent(fresh);
}

void Tooltips::tick() {
    if (m_pending && m_delay.finished())
        makeCurrent(std::exchange(m_pending, nullptr));
    if (m_current && !m_current->visible())
        cancelTooltip();
}

void Tooltips::cancelTooltip() {
    m_pending.reset();
    // Without this check, listeners would be told of a change although no tooltip was current.
    if (m_current)
        makeCurrent(nullptr);
}

void Tooltips::reset() {
    cancelTooltip();
    deactivateView();
}

void Tooltips::makeCurrent(Handler handler) {
    m_current = std::move(handler);
    m_changed.dispatch();
}

void Tooltips::hide() {
    cancelTooltip();
    m_canvas.setVisible(false);
}

void Tooltips::activateView() {
    deactivateView();
    m_window = UIDispatcher::instance()->createWindow(UIOptions::TOOLTIPS_WINDOW, {.node = m_canvas});
}

void Tooltips::deactivateView() {
    UIWindow::end(m_window);
}

} // namespace quintfell
