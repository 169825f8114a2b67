#pragma once

#include "core/events/callbacks.h"
#include "display/animation/distortion.h"
#include "display/panel/filled_rect.h"
#include "graphics/display_node_touch.h"
#include "ui/action/ui_action.h"
#include "ui/control/layout_root.h"
#include "ui/link/ui_link.h"

#include <functional>
#include <memory>
#include <string>

namespace quintfell {

class IResHandler;
class UIDispatcher;
struct WindowSetup;

// A window, which is read from a resource. It has a tree of controls, links that can close it, actions for opening,
// closing and the back key, and may fade in and out over a darkened screen. The window manager makes and owns all
// windows. Others refer to a window with a Ref, which becomes empty when the window has ended.
class UIWindow final : public LayoutRoot {
public:
    // Ends a window at once, without a fade or its close actions. Its close callbacks are called. Does nothing for an
    // empty reference.
    static void end(const Ref<UIWindow>& window);

    UIWindow(UIDispatcher& manager, std::string_view id, const WindowSetup& setup);

    const std::string& id() const { return m_id; }

    // The name in the layout; empty until that has loaded.
    const std::string& name() const { return m_settings.name; }

    // True if the window hides the stacked windows below it.
    bool heavy() const { return m_settings.heavy; }

    bool hidden() const { return m_state == State::INITIAL || m_state == State::HIDDEN || m_state == State::DEAD; }
    bool closing() const { return m_state == State::CLOSING || m_state == State::DEAD; }
    bool readyToBeDestroyed() const { return m_state == State::DEAD; }

    // Fades the window in as soon as its layout has loaded.
    void start();

    void show() { requestHidden(false); }
    void hide() { requestHidden(true); }

    // Fades the window out. When that is done, the manager ends it.
    void requestClose();

    // Sets the parent. The window is attached to it as soon as the layout has loaded.
    void attachTo(DisplayNode& container);
    void detachFromParent();

    // Moves the window so that its top left corner is at (x, y), shifted as its format says.
    void move(double x, double y) override;

    // Only requests an arrangement, which attachTo() or the next tick carries out.
    void arrange() override { needArrange(); }

    void showDebug(bool show) override { LayoutRoot::showDebug(show && m_settings.debug); }

    // The callback is called once, when the window has faded out or was ended. A callback that is added after that is
    // called when the manager collects the window. If the manager itself is closed, none is called.
    [[nodiscard]] Subscription addCloseCallback(std::function<void()> callback);

    // The callback is called after each requested arrangement.
    [[nodiscard]] Subscription setOnResUpdateCallBack(std::function<void()> callback);

    BackButtonResult handleBackButton() { return useActions(true, m_backButtonActions); }

    // The parent of the fader and of the tree.
    DisplayNode& rootNode() { return m_root; }

private:
    friend class UIDispatcher;

    enum class State {
        INITIAL,      // not started yet
        ACTIVATION,   // fading in
        IDLE,         // visible
        DEACTIVATION, // fading out to be hidden; can be shown again
        HIDDEN,
        CLOSING, // fading out to be closed
        DEAD,    // closed; the manager will collect it
    };

    // The section "window" of the layout.
    struct Settings {
        static Settings create(const Archive& archive);

        std::string name;
        bool debug = true;
        bool useFader = false;
        bool heavy = false;
        bool closeByOutsideClick = true;
        bool resizable = false;
        bool keepLinksWhileClosing = false;
        std::string openSound;
        std::string closeSound;
    };

    // For the manager. load() is separate from the constructor, because it runs the actions on opening.
    void load();
    void tick();
    void onResize(Size stage);
    void applyOnCloseAction() const { UIAction::callActions(m_closeActions); }
    void close() override;

    void onResLoaded();
    void read(const Archive& archive);
    void readActions(const Archive& archive);
    void arrangeAndTell();
    void updateState();
    void checkCovered();
    void logStep(std::string_view step) const;

    void requestHidden(bool hidden);
    void becomeActualState();
    void activate();
    void deactivate();
    void becomeIdle();
    void becomeHidden();
    void die();
    void runCloseCallbacks();

    // Returns the fade-in or the fade-out, depending on the state. Null if the layout has none.
    Distortion* fade() const;
    bool startFade(const std::string& sound);
    void tickFade();
    void applyFade(double phase);

    UIDispatcher& m_manager;
    std::string m_id;
    Archive m_context;
    bool m_effectsDisabled;
    IResHandler& m_resource; // lives as long as the program
    Settings m_settings;

    State m_state = State::INITIAL;
    bool m_hiddenRequested = false; // set by the manager; the state follows it
    bool m_isLoaded = false;
    bool m_startsWhenLoaded;
    bool m_wasCovered = true; // the value that the controls were told last

    DisplayNode m_root;
    DisplayNodeTouch m_outside;
    FilledRect m_fader{0, 0, 0};
    double m_faderAlpha = 0;
    Ref<DisplayNode> m_container;
    std::unique_ptr<Distortion> m_fadeIn;
    std::unique_ptr<Distortion> m_fadeOut;

    UIActions m_closeActions;
    UIActions m_backButtonActions;
    std::unique_ptr<Callbacks<>> m_closeCallbacks;
    Callbacks<> m_arranged;
    UILinks m_links;
    Subscription m_stackObserver;
    Subscription m_listener;
};

} // namespace quintfell
