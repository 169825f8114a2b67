/*
 * Chooses a side of the target on which the arrow has room and puts the tip at the middle of that
 * side. New rectangles and a reloaded config both lead to validate(). It keeps the current side
 * while that fits, and otherwise has turnTo() replace the animation. The tip is placed last,
 * because a new animation has to be moved there too.
 */
#include "world/hint/hint_arrow.h"

#include "core/logger/logger.h"
#include "servermodel/config/game_options.h"

#include <algorithm>

namespace quintfell {

// The description names the direction in which the arrow points, which is opposite to the arrow's side.
HintArrowConfig HintArrowConfig::read(const Archive& archive) {
    HintArrowConfig config;
    // An arrow on the left of its target points right, so the entry "right" is stored for the side
    // "left".
    for (const auto& [side, way] : {std::pair{"left", "right"}, {"right", "left"}, {"top", "down"}, {"bottom", "up"}})
        if (const Archive direction = archive.getDesc(way); archive.hasKey(way))
            config.directions[side] = {direction.getString("animation"), direction.getRectangle("bound")};
    return config;
}

HintArrow::HintArrow(std::vector<std::string> sides)
    : m_sides(std::move(sides)),
      m_config(GameOptions::HINT_ARROW_CONFIG),
      m_configObserver(m_config.updated().addObserver([this] { validate(); })) {
    m_debugNode.attachTo(m_canvas);
}

void HintArrow::update(const Rectangle& visibleArea, const Rectangle& target) {
    if (visibleArea == m_visibleArea && target == m_target)
        return;
    m_visibleArea = visibleArea;
    m_target = target;
    validate();
}

void HintArrow::tick() {
    if (m_animation)
        m_animation->tick();
}

void HintArrow::showDebug(bool show) {
    m_debugNode.reset();
    if (show)
        m_debugNode.addOutline(m_target, WHITE);
}

void HintArrow::validate() {
    if (m_side.empty() || !fits(m_side)) {
        const auto fitting = std::ranges::find_if(m_sides, [this](const std::string& side) { return fits(side); });
        turnTo(fitting != m_sides.end() ? *fitting : "");
    }
    if (m_animation) {
        // The target is given in global coordinates, but the animation is a child of m_canvas.
        const Point tip = m_canvas.globalToLocal(Side::getCenter(m_target, m_side));
        m_animation->node().move(tip.x, tip.y);
    }
}

bool HintArrow::fits(const std::string& side) const {
    Rectangle bound;
    if (const auto found = m_config->directions.find(side); found != m_config->directions.end())
        bound = found->second.bound;
    else
        Logger::error("[HintArrow] bound not found for side: " + side);
    const Point tip = Side::getCenter(m_target, side);
    // The comparisons are strict, so an arrow that touches the edge doesn't fit. With a visible
    // width of 800 and a bound from 0 to 50, a tip at x = 700 ends at 750 and fits, while one at
    // 780 would end at 830.
    return 0 < tip.x + bound.x && 0 < tip.y + bound.y && tip.x + bound.right() < m_visibleArea.width &&
           tip.y + bound.bottom() < m_visibleArea.height;
}

void HintArrow::turnTo(const std::string& side) {
    // The side is stored even if its animation turns out to be missing. While it fits, validate()
    // doesn't try again, so the error isn't logged at each update.
    m_side = side;
    m_animation.reset();
    if (side.empty())
        return;
    const auto found = m_config->directions.find(side);
    if (found == m_config->directions.end() || found->second.animation.empty())
        return Logger::error("[HintArrow] animation not found for side: " + side);
    m_animation = SkeletonAnimation::create(found->second.animation, true);
    m_animation->attachTo(m_canvas);
}

} // namespace quintfell
