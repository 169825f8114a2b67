#pragma once

#include "app/screens/overlay.h"
#include "core/console/console_events.h"
#include "core/lifetime/ref.h"

#include <memory>

namespace quintfell {

class DisplayNode;
class Root;
class UIContext;
class UIDispatcher;
class UIDragDispatcher;

// A screen state that has a window manager and a pointer service of its own while it runs.
class WindowedOverlay : public IOverlay {
public:
    explicit WindowedOverlay(Root& root);
    ~WindowedOverlay() override;

    // Makes both, and then lets the state begin its own work.
    void run() final;

    // Ends all windows, and what the interface has remembered of this screen.
    void done() override;
    void tick() override;
    void onFullScreen(bool on) override;
    void onResize(Size stage) override;
    void onNativeMouseUp() override;
    void onMouseMove(Point place) override;

protected:
    // Where its stacked windows are shown, and the game that they may ask, if there is one.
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

// The console's "uidebug", which switches the outlines of the interface.
ConsoleWord uiDebugCommand(std::function<void(bool show)> showDebug);

} // namespace quintfell
