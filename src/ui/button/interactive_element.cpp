#include "ui/button/interactive_element.h"

#include "graphics/caps.h"
#include "graphics/touch_adapters.h"
#include "sound/sound_system.h"
#include "ui/scroll/scroll_drag_adapter.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

InteractiveElement::InteractiveElement(const Archive& archive, std::function<void()> onStateChanged)
    : m_onStateChanged(std::move(onStateChanged)),
      m_native(archive.getBool("native")),
      m_sound(archive.getString("sound", UIGlobalsCache::instance().options().button().sound)),
      m_actions(UIAction::createList(archive, "actions")),
      m_node(FullTouchAdapter::create({.onTap = [this] { onClick(); },
                                       .onHoverOn = [this] { onHoverOn(); },
                                       .onPushOn = [this] { onPush(); },
                                       .onHoverOff = [this] { onHoverOff(); }})) {
    m_hitArea.attachTo(m_node);
    if (UIDragDispatcher* pointer = UIDragDispatcher::instance(); pointer && m_native)
        m_nativeUpObserver = pointer->mouseNativeUp().addObserver([this] { onNativeUp(); });
}

void InteractiveElement::setHitArea(const Rectangle& area) {
    m_hitArea.clearHitArea();
    m_hitArea.addHitArea(area);
}

void InteractiveElement::hide() {
    m_node.setVisible(false);
    if (m_state != InteractiveState::NORMAL)
        m_node.hoverOff();
}

void InteractiveElement::setEnabled(bool enabled) {
    m_enabled = enabled;
    m_node.toggleHandCursor(enabled);
    m_onStateChanged();
}

void InteractiveElement::close() {
    m_enabled = false;
    letGo();
}

// The pointer

void InteractiveElement::onPush() {
    m_state = InteractiveState::PUSHED;
    if (!m_enabled)
        return;
    subscribe();
    m_onStateChanged();
}

void InteractiveElement::onHoverOn() {
    // On a touch screen, a long press counts as hovering. It has lasted long enough for the tooltip.
    const bool isLongPress = Caps::device().emulateHover && m_state == InteractiveState::PUSHED;
    m_state = InteractiveState::HOVERED;
    if (!m_enabled)
        return;
    subscribe();
    UIGlobalsCache::instance().tooltips().safeRegister(m_tooltip, isLongPress ? 0 : UIOptions::TOOLTIPS_DELAY_MS);
    m_onStateChanged();
}

void InteractiveElement::onHoverOff() {
    m_state = InteractiveState::NORMAL;
    letGo();
    if (m_enabled)
        m_onStateChanged();
}

void InteractiveElement::onClick() {
    if (m_native || !mayAct())
        return;
    SoundSystem::play(m_sound);
    UIAction::callActions(m_actions);
}

void InteractiveElement::onNativeUp() {
    if (m_state != InteractiveState::PUSHED || !mayAct())
        return;
    SoundSystem::play(m_sound);
    UIAction::executeActions(m_actions);
}

// Returns false if the element is disabled, if the press has become the drag of a list, if the window has begun to
// close, if something covers the element by now, or if the actions of an earlier tap are still waiting.
bool InteractiveElement::mayAct() const {
    for (const DisplayNode* above = m_node.parent(); above; above = above->parent()) {
        const ScrollDragAdapter* scroll = ScrollDragAdapter::of(*above);
        if (!above->touchable() || (scroll && scroll->clickDisabledByDrag()))
            return false;
    }
    return m_enabled && !UIDispatcher::hasWaitingActions() && UIDragDispatcher::isPointerOn(m_node);
}

// The frame signal is needed to measure a long push.
void InteractiveElement::subscribe() {
    UIDispatcher* windows = UIDispatcher::instance();
    if (m_frameObserver || !windows)
        return;
    m_frameObserver = windows->frameSignal().addObserver([this] { m_node.tick(); });
    m_timerObserver = windows->timer().signal().addObserver([this] { checkHover(); });
}

// Called at each beat of the interface's timer, because the control may have moved or been covered while the pointer
// rested.
void InteractiveElement::checkHover() {
    if (!UIDragDispatcher::isPointerOn(m_node))
        m_node.hoverOff();
}

void InteractiveElement::letGo() {
    m_frameObserver.end();
    m_timerObserver.end();
    UIGlobalsCache::instance().tooltips().safeUnregister(m_tooltip);
}

// Data

void InteractiveElement::update(const UIData& data) {
    if (const auto* tooltip = std::get_if<UITooltip>(&data))
        setTooltip(*tooltip);
    if (const auto* arrange = std::get_if<TooltipArrange>(&data); arrange && m_tooltip)
        m_tooltip->arrange = *arrange;
    if (const auto* desc = std::get_if<Value>(&data))
        if (std::string sound = Archive(*desc).getString("sound"); !sound.empty())
            m_sound = std::move(sound);
}

void InteractiveElement::updateSize(Size size) {
    m_size = size;
    if (m_tooltip)
        m_tooltip->ownerSize = size;
}

void InteractiveElement::setTooltip(const UITooltip& tooltip) {
    if (m_tooltip && m_tooltip->tooltip.style == tooltip.style && m_tooltip->tooltip.res == tooltip.res)
        return;
    auto fresh = std::make_shared<TooltipHandler>(TooltipHandler{tooltip, m_node, m_size, {}});
    const auto old = std::exchange(m_tooltip, std::move(fresh));
    UIGlobalsCache::instance().tooltips().safeUpdate(old, m_tooltip);
}

} // namespace quintfell
