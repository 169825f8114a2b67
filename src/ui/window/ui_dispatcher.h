#pragma once

#include "core/events/signal.h"
#include "ui/action/ui_action.h"
#include "ui/ui_context.h"
#include "ui/window/timer.h"
#include "ui/window/visual_elements.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class UIWindow;

// How a window is made that stands by itself: a HUD, a menu over a cat, a pin on the map.
struct WindowSetup {
    Archive context;              // its entries are what the layout may ask for
    bool effectsDisabled = false; // no fades, no sounds, no actions on opening and closing
    bool start = true;
};

// The window manager of one screen state. It makes, owns and ticks every window, keeps the stack of those that lie over
// the game, and runs the interface's deferred work before the frame is drawn.
class UIDispatcher : public Referable {
public:
    // It is the instance from now on. Stacked windows are shown in the canvas.
    UIDispatcher(Ref<UIContext> context, DisplayNode& canvas, Size stage);
    ~UIDispatcher() override;

    // None between two screen states.
    static UIDispatcher* instance();
    static UIContext* currentContext();

    // Ends all windows without telling anybody, and drops what was scheduled. The owner calls it before letting go.
    void close();

    void tick();
    void onResize(Size stage);
    void onFullScreen() { m_fullScreenSignal.dispatch(); }
    void showDebug(bool show);
    BackButtonResult handleBackButton();

    // Opens a window on top of the stack, in place of one with the same id, and shows it in the node, or else in the
    // canvas. None when a hook has refused it; the callback is then never called.
    Ref<UIWindow> openWindow(std::string_view id, std::function<void()> onClose = {}, const Archive& context = {},
                             DisplayNode* node = nullptr);

    // A window that is not on the stack. Its owner attaches it, and ends it with UIWindow::end.
    Ref<UIWindow> createWindow(std::string_view id, const WindowSetup& setup = {});

    void closeTopWindow();
    void closeWindowsStack();

    bool isWindowOpen(std::string_view id) const;
    bool anyWindowOpened() const { return !m_stack.empty(); }
    bool isWindowCovered(const UIWindow& window) const;
    bool canUseLightFaderForWindow(const UIWindow& window) const;

    // A hook is given the name of a window that is about to open, and answers whether it may.
    [[nodiscard]] Subscription addWindowOpeningHook(std::function<bool(std::string_view name)> hook);

    // Runs later in this frame, or in the next one, unless the owner has ended by then.
    void schedule(const Referable& owner, std::function<void()> work);
    void scheduleAction(std::shared_ptr<const UIAction> action);

    // What the player sees is about to change. A further tap or the back key would be aimed at a screen that is no
    // more, and is to be ignored.
    static bool hasWaitingActions();

    UIContext* context() const { return m_context.get(); }
    Size stage() const { return m_stage; }
    bool debugShowMode() const { return m_debugShow; }
    VisualElementsController& visualElements() { return m_visualElements; }
    Timer& timer() { return m_timer; }

    IObservable& frameSignal() { return m_frameSignal; }
    IObservable& fullScreenSignal() { return m_fullScreenSignal; }
    IObservable& anyWindowOpenedChanged() { return m_anyWindowOpenedChanged; }
    IObservable& windowStackChanged() { return m_windowStackChanged; }

    // All windows, the oldest first.
    std::vector<Ref<UIWindow>> debug_windows() const;

    // Which of them begins at which node of the scene.
    std::map<const DisplayNode*, std::string> debug_windowsDict() const;

private:
    friend class UIWindow;

    struct Work {
        Ref<const Referable> owner;
        std::function<void()> run;
        bool isAction = false;
    };

    UIWindow& addWindow(std::string_view id, const WindowSetup& setup);
    bool hooksAllow(const UIWindow& window);
    void takeOffStack(UIWindow& window);
    void announceRemoval();

    // Ends the window at once; its memory goes after the frame.
    void releaseWindow(UIWindow& window);

    void runSchedule();
    void tickWindows();
    void hideBelowHeavyWindow();

    Ref<UIContext> m_context;
    Ref<DisplayNode> m_canvas;
    Size m_stage;
    bool m_debugShow = false;
    Timer m_timer;
    VisualElementsController m_visualElements;
    Signal m_frameSignal;
    Signal m_fullScreenSignal;
    Signal m_anyWindowOpenedChanged;
    Signal m_windowStackChanged;
    Callbacks<std::string_view, bool&> m_hooks;
    std::vector<Work> m_schedule;
    std::vector<std::unique_ptr<UIWindow>> m_windows;
    std::vector<UIWindow*> m_stack;       // of those; the last is the top
    std::vector<Ref<UIWindow>> m_ticking; // keeps its memory from frame to frame
};

} // namespace quintfell
