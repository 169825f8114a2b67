#include "app/states/error_overlay.h"

#include "app/states/overlay_events.h"
#include "core/logger/logger.h"
#include "display/root/root.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

ErrorOverlay::ErrorOverlay(Root& root, StatusCode statusCode)
    : WindowedOverlay(root), m_statusCode(statusCode), m_backdrop(root, root.stageSize()) {
    m_uiNode.attachTo(root);
}

void ErrorOverlay::begin() {
    Logger::info("[ErrorOverlay][run]");
    m_commands = answerConsole({uiDebugCommand([this](bool show) { windows().showDebug(show); })});
    m_backButton = EventsQueue::instance().subscribe<EvBackButtonPressed>([this](auto&) { onBackButton(); });

    UIGlobalsCache::instance().setStatusCode(static_cast<int>(m_statusCode));
    windows().createWindow(UIOptions::ERROR_WINDOW, {.node = m_uiNode});
}

void ErrorOverlay::done() {
    Logger::info("[ErrorOverlay][done]");
    WindowedOverlay::done();
}

void ErrorOverlay::onResize(Size stage) {
    m_backdrop.onResize(stage);
    WindowedOverlay::onResize(stage);
}

void ErrorOverlay::onBackButton() {
    if (UIDispatcher::hasWaitingActions())
        return;
    if (windows().isWindowOpen(UIOptions::EXIT_CONFIRMATION_WINDOW))
        windows().closeTopWindow();
    else
        windows().openWindow(UIOptions::EXIT_CONFIRMATION_WINDOW, {}, Archive().with("^error", true));
}

} // namespace quintfell
