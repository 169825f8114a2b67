/*
 * Creates the dispatchers for windows and for the pointer, forwards the application's calls to
 * them and finally destroys them. The forwarding methods use both pointers without a check, so
 * they may be called only between run() and done().
 */
#include "app/states/windowed_overlay.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/text/string_utils.h"
#include "display/root/root.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

WindowedOverlay::WindowedOverlay(Root& root) : m_root(root) {}

WindowedOverlay::~WindowedOverlay() = default;

void WindowedOverlay::run() {
    // The derived class supplies the windows' parent node and context. Both dispatchers exist
    // before begin(), so the derived class can already use windows there.
    auto [canvas, context] = windowsHome();
    m_windows = std::make_unique<UIDispatcher>(std::move(context), canvas, m_root.stageSize());
    m_pointer = std::make_unique<UIDragDispatcher>(m_root);
    begin();
}

void WindowedOverlay::done() {
    // The windows are closed while both dispatchers still exist, and the cache is reset only after
    // they are gone.
    m_windows->close();
    m_windows.reset();
    m_pointer.reset();
    UIGlobalsCache::instance().reset();
}

void WindowedOverlay::tick() {
    m_windows->tick();
    m_pointer->tick();
}

void WindowedOverlay::onFullScreen(bool) {
    m_windows->onFullScreen();
}

void WindowedOverlay::onResize(Size stage) {
    m_windows->onResize(stage);
    m_pointer->onResize();
}

void WindowedOverlay::onNativeMouseUp() {
    m_pointer->onNativeMouseUp();
}

void WindowedOverlay::onMouseMove(Point place) {
    m_pointer->onMouseMove(place);
}

// The callback is moved into the word's handler, which therefore owns it as long as the word
// exists.
ConsoleWord uiDebugCommand(std::function<void(bool show)> showDebug) {
    return {"uidebug", [showDebug = std::move(showDebug)](const ConsoleCommand& command) {
                if (command.args.empty())
                    return Logger::error(concat("Usage: ", command.name, " uidebug {true|false}|{1|0}"));
                showDebug(StringUtils::safeParseBoolean(command.args[0], false));
            }};
}

} // namespace quintfell
