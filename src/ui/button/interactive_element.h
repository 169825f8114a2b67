#pragma once

#include "core/events/subscription.h"
#include "graphics/display_node_touch.h"
#include "ui/action/ui_action.h"
#include "ui/button/interactive_state.h"
#include "ui/link/ui_data.h"

#include <functional>
#include <memory>
#include <string>

namespace quintfell {

struct TooltipHandler;

// The part of a control that follows the pointer: it knows whether the control is hovered or pushed, shows its tooltip,
// and on a tap plays its sound and sets off its actions. At rest it costs no time.
class InteractiveElement {
public:
    // Disabled at first. The owner is called whenever state() may have changed.
    InteractiveElement(const Archive& archive, std::function<void()> onStateChanged);

    // The owner attaches it, and puts into it what it shows.
    DisplayNode& node() { return m_node; }
    void setHitArea(const Rectangle& area);

    InteractiveState state() const { return m_enabled ? m_state : InteractiveState::DISABLED; }

    void show() { m_node.setVisible(true); }
    void hide();
    void setEnabled(bool enabled);

    // Takes a tooltip, its arrangement, and a description with another "sound".
    void update(const UIData& data);

    // Of the owner, for its tooltip.
    void updateSize(Size size);

    // It acts no more, and its tooltip goes.
    void close();

private:
    void onPush();
    void onHoverOn();
    void onHoverOff();
    void onClick();
    void onNativeUp();
    bool mayAct() const;

    void subscribe();
    void checkHover();
    void letGo();
    void setTooltip(const UITooltip& tooltip);

    std::function<void()> m_onStateChanged;
    InteractiveState m_state = InteractiveState::NORMAL; // also follows the pointer while disabled
    bool m_enabled = false;
    bool m_native; // acts within the release itself, as devices demand for such things as full screen
    std::string m_sound;
    UIActions m_actions;
    Size m_size;
    std::shared_ptr<TooltipHandler> m_tooltip;
    DisplayNodeTouch m_node;
    DisplayNodeTouch m_hitArea;
    Subscription m_nativeUpObserver;
    Subscription m_frameObserver;
    Subscription m_timerObserver;
};

} // namespace quintfell
