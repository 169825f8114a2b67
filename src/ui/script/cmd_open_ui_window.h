#pragma once

#include "core/lifetime/ref.h"
#include "core/scripts/command.h"

#include <string>

namespace quintfell {

class UIWindow;

// Ends a command when the window ends, whether it is closed, dies by its links or is ended by its owner. At once when
// there is no window: it was refused, or is gone already.
void finishWithWindow(const Ref<UIWindow>& window, const Finish& finish);

// Opens a window on the stack and waits until it has closed. With an empty id it opens nothing and ends.
class CmdOpenUIWindow final : public ICommand {
public:
    explicit CmdOpenUIWindow(std::string windowId) : m_windowId(std::move(windowId)) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::string m_windowId;
};

} // namespace quintfell
