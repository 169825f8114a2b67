#pragma once

#include "core/events/signal.h"
#include "core/timers/timers.h"
#include "graphics/display_node.h"
#include "ui/link/ui_data.h"

#include <memory>

namespace quintfell {

class UIWindow;

// The tooltip of one control. If its style or text changes, the control makes a new object.
struct TooltipHandler {
    bool visible() const { return owner && owner->visible(); }

    // Returns the owner's box in stage coordinates.
    Rectangle getGlobalBound() const;

    const UITooltip tooltip;
    const Ref<DisplayNode> owner;
    Size ownerSize;
    TooltipArrange arrange;
};

// Manages the visible tooltip and the one that waits until the pointer has been on its control long enough. Also opens
// and ends the window whose links show the tooltip.
class Tooltips {
public:
    using Handler = std::shared_ptr<const TooltipHandler>;

    // Controls call these when the pointer has entered them, when it has left them, and when their tooltip has changed.
    // The handler may be null. The tooltip appears once the pointer has stayed for the delay.
    void safeRegister(const Handler& handler, int delayMs);
    void safeUnregister(const Handler& handler);
    void safeUpdate(const Handler& old, const Handler& fresh);

    void tick();
    void cancelTooltip();
    void reset();

    const TooltipHandler* currentOrNull() const { return m_current.get(); }
    bool isRegistered(const Handler& handler) const;
    IObservable& changed() { return m_changed; }

    // activateView() makes a new tooltip window, and deactivateView() ends it.
    void activateView();
    void deactivateView();

    // hide() also ends the visible tooltip.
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
