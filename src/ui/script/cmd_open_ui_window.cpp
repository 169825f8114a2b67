#include "ui/script/cmd_open_ui_window.h"

#include "core/text/concat.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

namespace quintfell {

void finishWithWindow(const Ref<UIWindow>& window, const Finish& finish) {
    if (window)
        window->addCloseCallback(finish).keepForever();
    else
        finish();
}

void CmdOpenUIWindow::start(Finish finish) {
    UIDispatcher* windows = UIDispatcher::instance();
    if (m_windowId.empty() || !windows)
        return finish();
    finishWithWindow(windows->openWindow(m_windowId), finish);
}

std::string CmdOpenUIWindow::toString(const std::string&) const {
    return reportInstance("CmdOpenUIWindow", m_windowId, true);
}

} // namespace quintfell
