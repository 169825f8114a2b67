/*
 * Opens a window when the command starts, and ends the command either at once or through the
 * window's close callback. Both ways of creation lead to the same start(), which takes the id from
 * the function if there is one.
 */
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

std::shared_ptr<ICommand> CmdOpenUIWindow::createByString(std::string windowId, Setup setup) {
    return std::make_shared<CmdOpenUIWindow>(std::move(windowId), nullptr, std::move(setup));
}

std::shared_ptr<ICommand> CmdOpenUIWindow::createByFunctor(std::function<std::string()> windowId, Setup setup) {
    return std::make_shared<CmdOpenUIWindow>("", std::move(windowId), std::move(setup));
}

void CmdOpenUIWindow::start(Finish finish) {
    const std::string id = m_windowIdFunc ? m_windowIdFunc() : m_windowId;
    const Setup setup = m_setup; // a copy, because opening the window may destroy this command
    // Joins `onClose` and the end of the command in this order, for the cases in which the window
    // doesn't call `onClose` itself.
    const Finish closed = finish.part([onClose = setup.onClose, finish] {
        if (onClose)
            onClose();
        finish();
    });

    UIDispatcher* windows = UIDispatcher::instance();
    if (id.empty() || !windows)
        return closed();
    // The window gets an empty callback here, because `closed` already calls `onClose`. Passing
    // both would call it twice.
    if (setup.waitForClose)
        return finishWithWindow(windows->openWindow(id, {}, setup.context, setup.node.get()), closed);
    windows->openWindow(id, setup.onClose, setup.context, setup.node.get());
    finish();
}

std::string CmdOpenUIWindow::toString(const std::string&) const {
    return reportInstance("CmdOpenUIWindow", m_windowIdFunc ? "(func)" : m_windowId, m_setup.waitForClose);
}

} // namespace quintfell
