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

    // Ends all windows, and what the interface has remembered of this screen.
    void done() override;
    void tick() override;
    void onFullScreen(bool on) override;
    void onResize(Size stage) override;
    void onNativeMouseUp() override;
    void onMouseMove(Point place) override;

protected:
    // From run().
    void startWindows(Ref<UIContext> context, DisplayNode& canvas);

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
