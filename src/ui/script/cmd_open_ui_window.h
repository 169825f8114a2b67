#pragma once

#include "core/scripts/command.h"
#include "core/serialization/archive.h"

#include <functional>
#include <string>

namespace quintfell {

class DisplayNode;
class UIWindow;

// Ends a command when the window ends, whether it is closed, dies by its links or is ended by its owner. At once when
// there is no window: it was refused, or is gone already.
void finishWithWindow(const Ref<UIWindow>& window, const Finish& finish);

// Opens a window on the stack. With an empty id it opens nothing, calls "onClose" and ends.
class CmdOpenUIWindow final : public ICommand {
public:
    struct Setup {
        bool waitForClose = false;

        // A command that waits calls it just before it ends. One that doesn't wait leaves it to the window, which may
        // outlast the script.
        std::function<void()> onClose;

        Archive context;
        Ref<DisplayNode> node; // in place of the canvas of the window manager
    };

    static std::shared_ptr<ICommand> createByString(std::string windowId, Setup setup);

    // The id is asked for when the command starts.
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
