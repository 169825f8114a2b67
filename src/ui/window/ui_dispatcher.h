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

// The settings for a window that isn't on the stack, such as a HUD, a menu over a cat or a pin on the map.
struct WindowSetup {
    Archive context;              // the values that the layout can use
    bool effectsDisabled = false; // true: no fades, sounds or actions on opening and closing
    bool start = true;            // false: the caller starts the window
    Ref<DisplayNode> node;        // the parent; if empty, the caller attaches the window
};

// The window manager of one screen state. It makes, owns and ticks all windows, keeps the stack of windows that lie
// over the game, and runs the scheduled work of the interface before the frame is drawn.
class UIDispatcher : public Referable {
public:
    // Becomes the current instance. Windows of the stack are shown in the canvas.
    UIDispatcher(Ref<UIContext> context, DisplayNode& canvas, Size stage);
    ~UIDispatcher() override;

    // Both are null between two screen states and in a state without windows, such as the login. The context is also
    // null on a screen without a game.
    static UIDispatcher* instance();
    static UIContext* currentContext();

    // Ends all windows without calling their close callbacks, and drops all scheduled work. The owner must call this
    // before it destroys the manager.
    void close();

    void tick();
    void onResize(Size stage);
    void onFullScreen() { m_fullScreenSignal.dispatch(); }
    void showDebug(bool show);
    BackButtonResult handleBackButton();

    // Opens a window on top of the stack and attaches it to the node, or else to the canvas. An open window with the
    // same id is closed first. Returns an empty reference if a hook has refused the window. `onClose` is never called
    // then, but the actions on opening may have run, because the hooks need the name from the layout.
    Ref<UIWindow> openWindow(std::string_view id, std::function<void()> onClose = {}, const Archive& context = {},
                             DisplayNode* node = nullptr);

    // Makes a window that isn't on the stack. The caller must close it with requestClose(), or end it at once with
    // UIWindow::end(). Returns an empty reference if the window has ended while it was loading.
    Ref<UIWindow> createWindow(std::string_view id, const WindowSetup& setup = {});

    void closeTopWindow();
    void closeWindowsStack();

    bool isWindowOpen(std::string_view id) const;
    bool anyWindowOpened() const { return !m_stack.empty(); }
    bool isWindowCovered(const UIWindow& window) const;
    bool canUseLightFaderForWindow(const UIWindow& window) const;

    // Adds a hook for openWindow(). It gets the name of the window, which is empty if the layout hasn't loaded yet, and
    // returns false to refuse the window.
    [[nodiscard]] Subscription addWindowOpeningHook(std::function<bool(std::string_view name)> hook);

    // Runs the work later in this frame or in the next one, unless the owner was destroyed before.
    void schedule(const Referable& owner, std::function<void()> work);
    void scheduleAction(std::shared_ptr<const UIAction> action);

    // True while actions are waiting that may change the screen. Taps and the back key must be ignored then, because
    // the player meant them for the old screen.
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

    // Returns all windows, the oldest first.
    std::vector<Ref<UIWindow>> debug_windows() const;

    // Returns the ids of all windows by their root nodes.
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

    // Ends the window at once. Its memory is freed after the frame.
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
    std::vector<UIWindow*> m_stack;       // the open windows; the last one is on top
    std::vector<Ref<UIWindow>> m_ticking; // a member only to keep its memory
};

} // namespace quintfell
