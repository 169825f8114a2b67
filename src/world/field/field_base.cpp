/*
 * Runs a field of widgets: its layers, its focus, its HUD and its scale. The constructor builds
 * the layers hidden, and activate() and deactivate() switch them together with the context menu,
 * the anchors and the HUD. tick() serves both states and tells each widget which one holds. A
 * widget comes in through addWidget() and goes through removeAndDisposeWidget(), which keep the
 * owning list, the sorted container and the debug layer in step. The scale from fitTo() takes
 * effect on the ground when placeGround() is next called.
 */
#include "world/field/field_base.h"

#include "core/lifetime/bin.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "graphics/touch_adapters.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

#include <algorithm>

namespace quintfell {

// The whole archive is kept as well, because initPositions() and initReserve() look up slot lists
// under keys that their callers choose.
FieldConfig FieldConfig::read(const Archive& archive) {
    return {archive.getString("background"), archive.getRectangle("baseRect"), textsOf(archive.getArray("hud")),
            UIAction::createList(archive, "backButtonActions"), archive};
}

FieldBase::FieldBase(std::string_view configId, Fit fit, NodeAnchors& anchors, DisplayNode& layer, Size stage)
    : m_config(configId),
      m_fit(fit),
      m_anchorsGroup(anchors),
      m_backgroundNode(createWidgetTouchAdapter([] { return nullptr; })),
      m_background(m_config->background) {
    m_background.attachTo(m_backgroundNode);
    for (DisplayNode* each : std::initializer_list<DisplayNode*>{&m_backgroundNode, &m_widgetsContainer, &m_clickLayer,
                                                                 &m_widgetsUILayer, &m_effectsLayer})
        each->attachTo(m_ground);
    m_ground.setVisible(false);
    m_ground.attachTo(layer);
    m_focus.contextMenuNode().attachTo(layer);
    m_focus.contextMenuNode().setVisible(false);
    m_hud.attachTo(layer);
    fitTo(stage);
}

FieldBase::~FieldBase() {
    releaseRefs();
}

void FieldBase::activate() {
    if (active())
        return;
    m_ground.setVisible(true);
    m_focus.contextMenuNode().setVisible(true);
    validateAnchorsGroup();
    m_hud.show(m_config->hud);
}

// The selected widget keeps its menu, which is shown again together with the field.
void FieldBase::deactivate() {
    if (!active())
        return;
    m_ground.setVisible(false);
    m_focus.contextMenuNode().setVisible(false);
    validateAnchorsGroup();
    m_hud.hide();
    // The hooks are moved out first, so each runs once, and a hook may register another without
    // disturbing this loop. If a hook activates the field again, the remaining hooks still run,
    // each after a warning.
    for (const auto& hook : std::exchange(m_deactivationHooks, {})) {
        if (active())
            Logger::warning("[FieldBase][deactivate] deactivation hook caused reactivation");
        hook();
    }
}

void FieldBase::doWhenDeactivated(std::function<void()> hook) {
    if (active())
        m_deactivationHooks.push_back(std::move(hook));
    else
        hook();
}

void FieldBase::validateAnchorsGroup() {
    allowAnchorsGroupActivation() ? m_anchorsGroup.activate() : m_anchorsGroup.deactivate();
}

// Ticks a copy of the list, because the end of a widget's animation may remove any widget from the field.
void FieldBase::tick() {
    m_background.tick();
    m_ticking.clear();
    for (const auto& widget : m_widgets)
        m_ticking.emplace_back(*widget);
    // A Ref is empty if an earlier widget in this loop caused the removal of its widget. Widgets
    // added during the loop get their first tick in the next frame. The state is asked anew each
    // time, since a tick may change it.
    for (const Ref<IFieldWidget>& widget : m_ticking)
        if (widget)
            widget->tick(active());
}

void FieldBase::onResize(Size stage) {
    fitTo(stage);
}

void FieldBase::fitTo(Size stage) {
    constexpr double NARROW = 1.2;
    const Rectangle& base = m_config->baseRect;
    // The height decides the scale, and a base without height gives 1 instead of a division by
    // zero. For a base of 1600 by 1000 on a stage of 1000 by 1000, the height gives 1. With
    // WHOLE_IF_NARROW, 1000 is less than 1200, so the width lowers the scale to 0.625. A stage
    // 1300 wide keeps 1.
    m_fitScale = base.height == 0 ? 1 : stage.height / base.height;
    if (m_fit == Fit::WHOLE_IF_NARROW && stage.width < NARROW * stage.height && base.width > 0)
        m_fitScale = std::min(m_fitScale, stage.width / base.width);
    m_focus.onResize(stage, m_fitScale);
}

void FieldBase::showDebug(bool show) {
    // Stops if the layer is already in the wanted state, so that no widget is attached twice.
    if (show == (m_debugLayer.parent() != nullptr))
        return;
    show ? m_debugLayer.attachTo(m_ground) : m_debugLayer.detachFromParent();
    for (const auto& widget : m_widgets)
        show ? widget->attachDebugTo(m_debugLayer) : widget->detachDebugFrom(m_debugLayer);
}

void FieldBase::debug_addWidgetsToDictionary(std::map<const DisplayNode*, std::string>& names) const {
    for (const auto& widget : m_widgets)
        names[&widget->node()] = concat(widget->debug_className(), " [widget.id=", widget->id(), "]");
}

void FieldBase::placeGround(Point scroll) {
    setGroundTransform(Transform::scaling(m_fitScale, m_fitScale).translate(-scroll.x, -scroll.y));
}

void FieldBase::setGroundTransform(const Transform& transform) {
    m_ground.setTransform(transform);
    // The scroll is read back from the transform with its sign turned: a ground at x -120 is
    // scrolled by 120. The focus thus follows any transform set here, not just those from
    // placeGround().
    m_focus.scroll({-transform.extractX(), -transform.extractY()});
}

void FieldBase::initPositions(std::string_view type, std::string_view slotsKey) {
    initPositions(type, textsOf(m_config->keys.getArray(slotsKey)));
}

void FieldBase::initPositions(std::string_view type, const std::vector<std::string>& tags) {
    m_positions.initPositions(type, tags, m_background);
}

void FieldBase::initReserve(std::string_view type, std::string_view slotsKey) {
    initReserve(type, textsOf(m_config->keys.getArray(slotsKey)));
}

void FieldBase::initReserve(std::string_view type, const std::vector<std::string>& tags) {
    m_positions.initReserve(type, tags, m_background);
}

void FieldBase::addWidget(std::unique_ptr<IFieldWidget> widget) {
    m_widgetsContainer.insert(*widget);
    // showDebug() reaches only the widgets present when it is called, so a later one must join the
    // visible debug layer here. This and the insertion come before the move, which leaves `widget`
    // null.
    if (m_debugLayer.parent())
        widget->attachDebugTo(m_debugLayer);
    m_widgets.push_back(std::move(widget));
}

void FieldBase::removeAndDisposeWidget(IFieldWidget& widget) {
    refuseFocus(widget);
    const auto owned = std::ranges::find(m_widgets, &widget, &std::unique_ptr<IFieldWidget>::get);
    if (owned == m_widgets.end())
        return Logger::error("[FieldBase][removeAndDisposeWidget] Unknown widget");
    // The bin takes over the widget because the lines below still use it after its entry is
    // erased; erasing the entry alone would destroy it here.
    Bin::put(std::move(*owned));
    m_widgets.erase(owned);
    m_widgetsContainer.remove(widget);
    widget.detachDebugFrom(m_debugLayer);
    // Empties the Refs to the widget, which is how tick() knows to skip it. close() comes last,
    // when the field no longer lists the widget.
    widget.releaseRefs();
    widget.close();
}

IFieldWidget* FieldBase::findWidget(std::int32_t id) const {
    const auto found = std::ranges::find(m_widgets, id, &IFieldWidget::id);
    return found == m_widgets.end() ? nullptr : found->get();
}

// An unknown id or a widget that can't take the focus only logs a warning and leaves the focus as
// it is.
void FieldBase::trySetFocus(std::int32_t widgetId) {
    IFieldWidget* widget = findWidget(widgetId);
    if (!widget)
        Logger::warning(concat("[FieldBase][trySetFocus] widget not found: ", widgetId));
    else if (auto* focusable = dynamic_cast<IFocusableFieldWidget*>(widget))
        m_focus.safeUpdateFocus(focusable);
    else
        Logger::warning(concat("[FieldBase][trySetFocus] widget is not focusable: ", widget->debug_className()));
}

std::unique_ptr<ITouchAdapter> FieldBase::createWidgetTouchAdapter(TapListener listener) {
    return std::make_unique<TapTouchAdapter>([this, listener = std::move(listener)] {
        // The listener is asked only if the tap counts: not at the end of a drag, not while
        // actions wait, and only with the pointer on the ground. The adapter captures `this`, so
        // it must not be used after the field is gone.
        if (!clickDisabledByDrag() && !UIDispatcher::hasWaitingActions() && UIDragDispatcher::isPointerOn(m_ground))
            m_focus.safeUpdateFocus(listener());
    });
}

} // namespace quintfell
