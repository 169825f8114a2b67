#pragma once

#include "app/states/overlay.h"
#include "core/console/console_events.h"
#include "core/lifetime/ref.h"

#include <memory>

namespace quintfell {

class DisplayNode;
class Root;
class UIContext;
class UIDispatcher;
class UIDragDispatcher;

// A screen state with its own window manager and pointer service.
class WindowedOverlay : public IOverlay {
public:
    explicit WindowedOverlay(Root& root);
    ~WindowedOverlay() override;

    // Makes the window manager and the pointer service, and then calls begin().
    void run() final;

    // Closes all windows and drops what the interface has kept for this screen state.
    void done() override;
    void tick() override;
    void onFullScreen(bool on) override;
    void onResize(Size stage) override;
    void onNativeMouseUp() override;
    void onMouseMove(Point place) override;

protected:
    // The node that shows the stacked windows, and the game that provides their data. The context is empty if there is
    // no game.
    struct WindowsHome {
        DisplayNode& canvas;
        Ref<UIContext> context;
    };

    virtual WindowsHome windowsHome() = 0;
    virtual void begin() = 0;

    Root& root() { return m_root; }
    UIDispatcher& windows() { return *m_windows; }

private:
    Root& m_root;
    std::unique_ptr<UIDispatcher> m_windows;
    std::unique_ptr<UIDragDispatcher> m_pointer;
};

// Returns the console command "uidebug", which shows or hides the outlines of the interface.
ConsoleWord uiDebugCommand(std::function<void(bool show)> showDebug);

} // namespace quintfell
