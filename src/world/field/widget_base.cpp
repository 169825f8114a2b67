/*
 * Gives a widget its place on the field, its click area, its selection ring and, if the style
 * names one, a balloon. The place is leased from the field at construction and returned in close.
 * Whenever the balloon reports a change, the click area is built anew from the widget's own area
 * and the balloon's. A reloaded style is passed on to the ring and the balloon before
 * onStyleReloaded is called.
 */
#include "world/field/widget_base.h"

#include "world/field/field_base.h"
#include "world/field/widget_balloon.h"

namespace quintfell {

WidgetBase::WidgetBase(FieldBase& field, std::int32_t id, std::string_view positionType, std::string_view styleId)
    : m_field(field),
      m_id(id),
      m_style(styleId),
      m_lease(field.acquirePosition(positionType)),
      m_clickArea(field.createWidgetTouchAdapter([this] { return onTap(); })),
      m_ring(style().getDesc("selection")),
      m_styleObserver(m_style.updated().addObserver([this] { applyStyle(); })) {
    // All three nodes stand at the same point, so the balloon's hit area, which is relative to
    // m_hud, can be added to m_clickArea unchanged. If no position was free, that point is (0, 0).
    for (DisplayNode* each : std::initializer_list<DisplayNode*>{&m_canvas, &m_clickArea, &m_hud})
        each->move(m_lease.point().x, m_lease.point().y);
    m_ring.attachTo(m_canvas);
    m_clickArea.toggleHandCursor(true);
    m_hud.attachTo(field.widgetsUILayer());

    if (const std::string balloonStyle = style().getString("wishBalloonStyle"); !balloonStyle.empty()) {
        m_balloon = std::make_unique<WidgetBalloon>(balloonStyle);
        m_balloon->attachTo(m_hud);
        m_balloonObserver = m_balloon->clickAreaChanged().addObserver([this] { validateClickArea(); });
        setBalloonOffsetScale(1);
    }
}

WidgetBase::~WidgetBase() = default;

void WidgetBase::applyStyle() {
    m_ring.update(style().getDesc("selection"));
    // The current scale is passed again, so a reload takes the new balloon position without losing
    // a scale set in the meantime.
    setBalloonOffsetScale(m_balloonOffsetScale);
    onStyleReloaded();
}

void WidgetBase::tick(bool) {
    if (m_balloon)
        m_balloon->tick();
    m_ring.tick();
}

void WidgetBase::close() {
    // The observer goes first, so that a style reloaded after closing no longer reaches this
    // widget.
    m_styleObserver = {};
    m_hud.detachFromParent();
    m_lease.release();
    setAnchor({});
}

void WidgetBase::receiveFocus() {
    // A style without this key gives a widget that can be selected but shows no ring.
    if (style().hasKey("selection"))
        m_ring.activate();
}

void WidgetBase::releaseFocus() {
    m_ring.deactivate();
}

std::optional<std::string> WidgetBase::contextMenuOrNull() const {
    std::string menu = style().getString("contextMenu");
    return menu.empty() ? std::nullopt : std::optional(std::move(menu));
}

// The style gives the anchor relative to the widget. At position (500, 300), an anchor at (-40,
// -60) becomes (460, 240) on the ground.
std::optional<Rectangle> WidgetBase::createContextMenuAnchorOrNull() const {
    const Rectangle anchor = style().getRectangle("contextMenuAnchor");
    return Rectangle{anchor.x + position().x, anchor.y + position().y, anchor.width, anchor.height};
}

void WidgetBase::validateClickArea() {
    // Hit areas are added up, so the old ones are cleared first. A widget that can't be touched is
    // left with none, and its balloon can't be tapped either.
    m_clickArea.clearHitArea();
    if (!isTouchable())
        return;
    addHitAreaTo(m_clickArea);
    if (m_balloon && m_balloon->hasClickArea())
        m_balloon->addHitAreaTo(m_clickArea);
}

void WidgetBase::setAnchor(std::string_view name) {
    m_field->anchorsGroup().update(m_canvas, name);
}

// An empty id removes the wish. Without a balloon the call has no effect.
void WidgetBase::setWish(std::string_view iconId) {
    if (m_balloon)
        iconId.empty() ? m_balloon->clear() : m_balloon->setup(iconId);
}

// Hiding keeps the wish, so showing the balloon again needs no new setWish().
void WidgetBase::setBalloonVisible(bool visible) {
    if (m_balloon)
        visible ? m_balloon->show() : m_balloon->hide();
}

void WidgetBase::setBalloonOffsetScale(double scale) {
    m_balloonOffsetScale = scale;
    if (m_balloon)
        m_balloon->setOffset({style().getPoint("wishBalloonPos"), scale});
}

} // namespace quintfell
