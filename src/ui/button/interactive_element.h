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

// Handles the pointer for a control. It knows whether the control is hovered or pushed, shows its tooltip, and on a tap
// plays its sound and runs its actions. It is only ticked while the pointer is on it.
class InteractiveElement {
public:
    // The element is disabled at first. It calls back whenever state() may have changed.
    InteractiveElement(const Archive& archive, std::function<void()> onStateChanged);

    // The owner must attach this node and put the visible parts into it.
    DisplayNode& node() { return m_node; }
    void setHitArea(const Rectangle& area);

    InteractiveState state() const { return m_enabled ? m_state : InteractiveState::DISABLED; }

    void show() { m_node.setVisible(true); }
    void hide();
    void setEnabled(bool enabled);

    // Accepts a tooltip, its arrangement, and a description with another "sound".
    void update(const UIData& data);

    // Sets the owner's size, from which the place of the tooltip is computed.
    void updateSize(Size size);

    // Ends all reactions and removes the tooltip.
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
    InteractiveState m_state = InteractiveState::NORMAL; // also updated while the element is disabled
    bool m_enabled = false;
    bool m_native; // runs the actions within the device's release event, as full screen requires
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
