/*
 * Shows a back, an icon and perhaps a number on one canvas, which stands at the owner's offset
 * plus the alignment of the style. Changes of content and of the owner's wish to show it both end
 * in validateState, which sets the visibility and tells the observers that the click area may
 * differ. When the style is reloaded, rebuild makes the parts again from the stored number and
 * offset.
 */
#include "world/field/widget_balloon.h"

#include "core/text/concat.h"
#include "display/skeleton/skeleton_animation.h"
#include "display/text/bitmap_label.h"
#include "graphics/display_node_touch.h"
#include "graphics/quad_batch.h"
#include "ui/text/text_source_replace.h"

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
        // The icon is already on the canvas, so the back is inserted at index 0 to lie beneath it,
        // also after a reload.
        m_back->node().attachTo(m_canvas, 0);
    }
    const Point iconPosition = m_style->keys.getPoint("iconPosition");
    m_icon.move(iconPosition.x, iconPosition.y);
    rebuildNumber();
    // The offset is the same, but the alignment may have changed with the style.
    setOffset(m_offset);
}

// The old label goes first, so without a number or a format none is left. The test is for a
// missing number, so 0 is shown. With the format "x#" and the placeholder "#", the number 3 gives
// "x3".
void WidgetBalloon::rebuildNumber() {
    m_numberLabel.reset();
    const Archive& keys = m_style->keys;
    if (!m_number || keys.getString("numFormat").empty())
        return;
    auto text = std::make_unique<TextSourceReplace>(keys.getString("numFormat"));
    text->push(keys.getString("numPlaceholder"), std::make_shared<TextSourceString>(concat(*m_number)));
    m_numberLabel = BitmapLabel::createWithSource(keys.getDesc("numLabel"), std::move(text));
    m_numberLabel->attachTo(m_canvas);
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

void WidgetBalloon::fill(std::string_view iconId, std::optional<std::int32_t> number) {
    // Setting the same content again leaves the icon and the label alone and notifies nobody.
    // m_empty must be checked too: clear() keeps the old icon and number, and setting them again
    // has to bring the balloon back.
    if (!m_empty && m_number == number && m_icon.basedOnSameResource(iconId))
        return;
    m_empty = false;
    m_number = number;
    m_icon.switchResource(iconId);
    rebuildNumber();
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
    // The owner's wish and the content are stored apart, so a balloon filled while hidden appears
    // at the next show().
    m_canvas.setVisible(m_visible && !m_empty);
    m_clickAreaChanged.dispatch();
}

// The area is in the coordinates of the canvas's parent. With the canvas at (10, -80), a style
// area at (-30, -30) gives (-20, -110); the size stays the same.
Rectangle WidgetBalloon::hitArea() const {
    const Rectangle& area = m_style->hitArea;
    return {m_canvas.x() + area.x, m_canvas.y() + area.y, area.width, area.height};
}

void WidgetBalloon::addHitAreaTo(DisplayNodeTouch& target) const {
    target.addHitArea(hitArea());
}

void WidgetBalloon::drawDebug(QuadBatch& target, bool clickable) const {
    target.addOutline(hitArea(), clickable ? 0xFF0000 : 0xAF0000, clickable ? 0.8 : 0.4);
}

} // namespace quintfell
