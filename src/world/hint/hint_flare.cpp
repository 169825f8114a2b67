/*
 * Dims the stage with a mask picture and two frames of four rectangles each. update() first scales
 * the mask to the target. The shades then fill the stage outside the mask, and the invisible
 * blockers fill the mask's area outside the target. Both frames need the area that placeMask()
 * returns, so it has to run first.
 */
#include "world/hint/hint_flare.h"

#include "servermodel/config/game_options.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

std::optional<HintFlareConfig> HintFlareConfig::read(const Archive& element, std::string_view key) {
    if (!element.hasKey(key))
        return std::nullopt;
    const Archive flare = element.getDesc(key);
    return HintFlareConfig{flare.getString("mask", GameOptions::HINT_FLARE_MASK),
                           flare.getNumber("holeDiameter", GameOptions::HINT_FLARE_DIAMETER),
                           static_cast<Color>(flare.getInteger("color")), flare.getNumber("alpha", 0.7)};
}

HintFlare::Surround::Surround(Color color) : m_sides{{{0, 0, color}, {0, 0, color}, {0, 0, color}, {0, 0, color}}} {
    for (FilledRect& side : m_sides)
        side.attachTo(*this);
}

void HintFlare::Surround::fill(const Rectangle& outer, const Rectangle& inner) {
    // The side strips take the full height and the others only the inner width, so no two overlap
    // and darken a place twice. For an outer area of 800 by 600 and an inner one of 100 by 50 at
    // (300, 200), the strips are 300 and 400 wide, and the pieces between them 200 and 350 high.
    const std::array<Rectangle, 4> areas{{
        {outer.x, outer.y, inner.x - outer.x, outer.height},
        {inner.right(), outer.y, outer.right() - inner.right(), outer.height},
        {inner.x, outer.y, inner.width, inner.y - outer.y},
        {inner.x, inner.bottom(), inner.width, outer.bottom() - inner.bottom()},
    }};
    for (std::size_t at = 0; at < areas.size(); ++at) {
        // An inner area that reaches past the outer one gives a negative size. With inner.x at -20
        // and outer.x at 0, the left width of -20 becomes 0.
        m_sides[at].reset(std::max(areas[at].width, 0.0), std::max(areas[at].height, 0.0));
        m_sides[at].move(areas[at].x, areas[at].y);
    }
}

HintFlare::HintFlare(const HintFlareConfig& config)
    : m_holeDiameter(config.holeDiameter), m_shades(config.color), m_mask(config.mask) {
    m_shades.attachTo(m_canvas);
    m_mask.attachTo(m_canvas);
    m_mask.applyColor(config.color);
    // The mask's picture also lies over the target, so touches are left to the blockers, which
    // spare it.
    m_mask.node().toggleTouchable(false);
    m_blockers.attachTo(m_canvas);
    m_blockers.setAlpha(0);
}

// Lets all touches through while the target is off the stage, because the player could touch nothing at all then.
void HintFlare::update(const Rectangle& visibleArea, const Rectangle& target) {
    const Rectangle masked = placeMask(target);
    m_shades.fill(visibleArea, masked);
    // Without a usable mask both areas are the target, so the blockers are empty and the shades
    // reach up to it.
    m_blockers.fill(masked, target);
    m_canvas.toggleTouchable(!visibleArea.intersection(target).empty());
}

// Places the mask over the target and returns the area that it covers. Without a usable mask, returns the target
// itself.
Rectangle HintFlare::placeMask(const Rectangle& target) {
    const Rectangle picture = m_mask.originalBounds();
    // This also keeps the division by the diameter below from dividing by zero.
    const bool isUsable = !picture.empty() && m_holeDiameter > 0;
    m_mask.setVisible(isUsable);
    if (!isUsable)
        return target;
    // The target's diagonal becomes the diameter of the hole. A target of 60 by 80 has a diagonal
    // of 100, so a hole of 50 is scaled by 2.
    const double scale = std::hypot(target.width, target.height) / m_holeDiameter;
    // The picture is moved back by half its size before scaling, so that it grows around its
    // middle, which then goes to the middle of the target.
    const Transform placement = Transform::moving(-picture.width / 2, -picture.height / 2)
                                    .scale(scale, scale)
                                    .translate(target.x + target.width / 2, target.y + target.height / 2);
    m_mask.setTransform(placement);
    return placement.calculateBound(picture);
}

} // namespace quintfell
