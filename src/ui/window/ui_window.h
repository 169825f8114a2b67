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

// One window, read from a resource: a tree of controls, links that can close it, actions for opening, closing and the
// back key, and a fade in and out over a darkened screen. The window manager makes and owns it; all others hold a Ref,
// which turns empty when the window is ended.
class UIWindow final : public LayoutRoot {
public:
    // Ends a window at once, without fade or close actions; its close callbacks run. Nothing for an empty reference.
    static void end(const Ref<UIWindow>& window);

    UIWindow(UIDispatcher& manager, std::string_view id, const WindowSetup& setup);

    const std::string& id() const { return m_id; }

    // From the layout; empty until that is loaded.
    const std::string& name() const { return m_settings.name; }

    // It hides the stacked windows below it.
    bool heavy() const { return m_settings.heavy; }

    bool hidden() const { return m_state == State::INITIAL || m_state == State::HIDDEN || m_state == State::DEAD; }
    bool closing() const { return m_state == State::CLOSING || m_state == State::DEAD; }
    bool readyToBeDestroyed() const { return m_state == State::DEAD; }

    // Fades in, as soon as the layout is loaded.
    void start();

    void show() { requestHidden(false); }
    void hide() { requestHidden(true); }

    // Fades out and dies; the manager then collects it.
    void requestClose();

    // The window appears there as soon as its layout is loaded.
    void attachTo(DisplayNode& container);
    void detachFromParent();

    // To where its format puts it when its corner is given this place.
    void move(double x, double y) override;

    // Only wishes for an arrangement, which the next tick makes.
    void arrange() override { needArrange(); }

    void showDebug(bool show) override { LayoutRoot::showDebug(show && m_settings.debug); }

    // Called once: when the window dies or is ended, or at its collection when it was dead already.
    [[nodiscard]] Subscription addCloseCallback(std::function<void()> callback);

    // Called after each arrangement that was wished for.
    [[nodiscard]] Subscription setOnResUpdateCallBack(std::function<void()> callback);

    BackButtonResult handleBackButton() { return useActions(true, m_backButtonActions); }

    // Holds the fader and the tree.
    DisplayNode& rootNode() { return m_root; }

private:
    friend class UIDispatcher;

    enum class State {
        INITIAL,      // not started
        ACTIVATION,   // fades in
        IDLE,         // is shown
        DEACTIVATION, // fades out, and can be shown again
        HIDDEN,
        CLOSING, // fades out for good
        DEAD,    // waits for the manager to collect it
    };

    // The "window" section of the layout.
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

    // For the manager. Loading runs the actions on opening, so it is a step of its own.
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

    // The fade into or out of sight, whichever fits the state. Null where the layout has none.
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
    bool m_hiddenRequested = false; // by the manager; the state follows
    bool m_isLoaded = false;
    bool m_startsWhenLoaded;
    bool m_wasCovered = true; // what the controls were told last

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
