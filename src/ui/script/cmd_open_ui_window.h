#pragma once

#include "core/scripts/command.h"
#include "core/serialization/archive.h"

#include <functional>
#include <string>

namespace quintfell {

class DisplayNode;
class UIWindow;

// Reports the end of a command when the window has closed or was ended, but not when its window manager is closed. If
// there is no window, because it was refused or has ended already, reports the end at once.
void finishWithWindow(const Ref<UIWindow>& window, const Finish& finish);

// Opens a window on the stack. With an empty id it doesn't open anything, calls `onClose` and ends.
class CmdOpenUIWindow final : public ICommand {
public:
    struct Setup {
        bool waitForClose = false;

        // If the command waits for the window, it calls this just before it ends. Otherwise the window calls it,
        // perhaps after the end of the script.
        std::function<void()> onClose;

        Archive context;
        Ref<DisplayNode> node; // the window's parent; if empty, the canvas of the window manager
    };

    static std::shared_ptr<ICommand> createByString(std::string windowId, Setup setup);

    // Gets the id from the function when the command starts.
    static std::shared_ptr<ICommand> createByFunctor(std::function<std::string()> windowId, Setup setup);

    CmdOpenUIWindow(std::string windowId, std::function<std::string()> windowIdFunc, Setup setup)
        : m_windowId(std::move(windowId)), m_windowIdFunc(std::move(windowIdFunc)), m_setup(std::move(setup)) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::string m_windowId;
    std::function<std::string()> m_windowIdFunc;
    Setup m_setup;
};

} // namespace quintfell
