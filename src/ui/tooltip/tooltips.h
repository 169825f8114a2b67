#pragma once

#include "core/events/signal.h"
#include "core/timers/timers.h"
#include "graphics/display_node.h"
#include "ui/link/ui_data.h"

#include <memory>

namespace quintfell {

class UIWindow;

// The tooltip of one control. When its style or text changes, the control makes a new one.
struct TooltipHandler {
    bool visible() const { return owner && owner->visible(); }

    // The owner's box on the stage.
    Rectangle getGlobalBound() const;

    const UITooltip tooltip;
    const Ref<DisplayNode> owner;
    Size ownerSize;
    TooltipArrange arrange;
};

// Knows which tooltip is shown and which waits for the pointer to rest, and owns the window whose links show it.
class Tooltips {
public:
    using Handler = std::shared_ptr<const TooltipHandler>;

    // The pointer has come over a control, which may have no tooltip; it has left it; its tooltip has changed.
    void safeRegister(const Handler& handler);
    void safeUnregister(const Handler& handler);
    void safeUpdate(const Handler& old, const Handler& fresh);

    void tick();
    void cancelTooltip();
    void reset();

    const TooltipHandler* currentOrNull() const { return m_current.get(); }
    bool isRegistered(const Handler& handler) const;
    IObservable& changed() { return m_changed; }

    // Makes the window anew, and ends it.
    void activateView();
    void deactivateView();

    // Hiding also ends the tooltip that is shown.
    void show() { m_canvas.setVisible(true); }
    void hide();

    void attachWindowTo(DisplayNode& node) { m_canvas.attachTo(node); }
    void detachWindowFromParent() { m_canvas.detachFromParent(); }

private:
    void makeCurrent(Handler handler);

    DisplayNodePassive m_canvas;
    Ref<UIWindow> m_window;
    Handler m_current;
    Handler m_pending;
    RealTimer m_delay;
    Signal m_changed;
};

} // namespace quintfell
