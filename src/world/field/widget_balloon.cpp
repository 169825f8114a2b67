#include "world/field/widget_balloon.h"

#include "display/skeleton/skeleton_animation.h"
#include "graphics/display_node_touch.h"

namespace quintfell {

WidgetBalloon::Style WidgetBalloon::Style::read(const Archive& archive) {
    return {archive.getPoint("alignment"), archive.getRectangle("hitArea"), archive};
}

WidgetBalloon::WidgetBalloon(std::string_view styleId)
    : m_style(styleId), m_styleObserver(m_style.updated().addObserver([this] { rebuild(); })) {
    m_canvas.setVisible(false);
    m_icon.attachTo(m_canvas);
    rebuild();
}

WidgetBalloon::~WidgetBalloon() = default;

void WidgetBalloon::rebuild() {
    const Archive back = m_style->keys.getDesc("back");
    const std::string backId = back.getString("animation");
    m_back = backId.empty() ? nullptr : SkeletonAnimation::create(backId, true);
    if (m_back) {
        m_back->setTransform(back.getTransform("pos"));
        m_back->node().attachTo(m_canvas, 0);
    }
    const Point iconPosition = m_style->keys.getPoint("iconPosition");
    m_icon.move(iconPosition.x, iconPosition.y);
    setOffset(m_offset);
}

void WidgetBalloon::setOffset(const WidgetOffset& offset) {
    m_offset = offset;
    const Point place = m_offset.point() + m_style->alignment;
    m_canvas.move(place.x, place.y);
}

void WidgetBalloon::tick() {
    if (!m_canvas.visible())
        return;
    if (m_back)
        m_back->tick();
    m_icon.tick();
}

void WidgetBalloon::setup(std::string_view iconId) {
    if (!m_empty && m_icon.basedOnSameResource(iconId))
        return;
    m_empty = false;
    m_icon.switchResource(iconId);
    validateState();
}

void WidgetBalloon::clear() {
    m_empty = true;
    validateState();
}

void WidgetBalloon::toggle(bool visible) {
    m_visible = visible;
    validateState();
}

void WidgetBalloon::validateState() {
    m_canvas.setVisible(m_visible && !m_empty);
    m_clickAreaChanged.dispatch();
}

void WidgetBalloon::addHitAreaTo(DisplayNodeTouch& target) const {
    const Rectangle& area = m_style->hitArea;
    target.addHitArea({m_canvas.x() + area.x, m_canvas.y() + area.y, area.width, area.height});
}

} // namespace quintfell
