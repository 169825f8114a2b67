/*
 * Uses one rectangle as both the hit area and the measured size, and draws it only for debugging.
 */
#include "ui/button/ui_click_zone.h"

#include "graphics/quad_batch.h"

namespace quintfell {

UIClickZone::UIClickZone(const Archive& archive) : UIClickableBase(archive), m_zone(archive.getRectangle("zone")) {
    element().setHitArea(m_zone);
}

void UIClickZone::update(const UIData& data) {
    UIClickableBase::update(data);
    const auto* size = std::get_if<UISize>(&data);
    // An unchanged size returns early and so doesn't ask for a new arrangement.
    if (!size || (size->width == m_zone.width && size->height == m_zone.height))
        return;
    // The corner stays in place. A zone at 5, 5 of 40 by 20 that gets the size 60 by 20 still
    // begins at 5, 5.
    m_zone = {m_zone.x, m_zone.y, size->width, size->height};
    element().setHitArea(m_zone);
    needArrange();
}

void UIClickZone::arrangeImpl() {
    format().setMeasured({m_zone.width, m_zone.height});
}

void UIClickZone::drawDebug(QuadBatch& canvas) const {
    UIClickableBase::drawDebug(canvas);
    canvas.addOutline(m_zone, enabled() ? 0xFF9F00 : 0x7F7F7F, 0.5);
}

} // namespace quintfell
