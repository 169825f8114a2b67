/*
 * Shows amounts that fly up in turn. Each append makes an Element whose start frame and distance
 * follow from its position in the list. tick() advances the elements, drops the finished ones and
 * reports the end once the list is empty. The amounts must therefore be added before the first
 * tick: an empty effect ends at once, and later removals would change the positions given to new
 * elements.
 */
#include "world/effects/profit_effect.h"

#include "core/math/numbers.h"
#include "core/text/string_utils.h"
#include "display/animation/animation.h"
#include "display/text/bitmap_label.h"
#include "servermodel/config/game_options.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

struct ProfitEffect::Element {
    Element(std::string_view iconId, std::int32_t count, int index, const Config& config);

    // Returns true when the element has finished.
    bool tick(const Config& config);

    DisplayNode canvas;
    Animation icon;
    std::unique_ptr<BitmapLabel> label;
    Point flight;
    int frame; // negative until the element starts
};

// The index sets both the wait and the distance. With a delay of 5, a distance of (0, -40) and an
// increment of (0, -10), element 2 starts at frame -10 and flies to (0, -60).
ProfitEffect::Element::Element(std::string_view iconId, std::int32_t count, int index, const Config& config)
    : icon(iconId),
      label(BitmapLabel::createWithText(config.bitmapLabel, StringUtils::deltaToString(count))),
      flight(config.distance + config.distanceInc * index),
      frame(-config.delay * index) {
    if (count < 0)
        label->applyColor(config.penaltyColor);
    const Rectangle iconBounds = icon.bounds();
    const Rectangle labelBounds = label->bounds();
    // Centres the pair on the origin of the canvas, leaving the spacing out of the sum. With an
    // icon 60 wide and a label 40 wide, the icon starts at -50 and the label at 10 plus the
    // spacing.
    const double left = -(iconBounds.width + labelBounds.width) / 2;
    icon.move(left, -iconBounds.height / 2);
    label->move(left + iconBounds.width + config.layoutSpacing, -labelBounds.height / 2);
    icon.attachTo(canvas);
    label->attachTo(canvas);
    // Waiting elements stay hidden until tick() brings their frame to 0; otherwise they would pile
    // up at the starting point.
    canvas.setVisible(false);
}

bool ProfitEffect::Element::tick(const Config& config) {
    // The frame rises before the test, so with a duration of 30 the last frame drawn is 29.
    if (++frame >= config.duration)
        return true;
    canvas.setVisible(frame >= 0);
    if (frame >= 0) {
        const Point place = flight * config.easing(frame, 0, 1, config.duration);
        canvas.move(place.x, place.y);
    }
    return false;
}

ProfitEffect::Config ProfitEffect::Config::read(const Archive& plain) {
    const Archive archive = UIGlobalsCache::instance().options().writeSkinTo(plain);
    return {.layoutSpacing = archive.getNumber("layoutSpacing"),
            .bitmapLabel = archive.getDesc("bitmapLabel"),
            .penaltyColor = toUInt32(archive.getNumber("penaltyColor")),
            .easing = readEasing(archive, "easing", getEasingOrElse("easeOutExpo", {})),
            .distance = archive.getPoint("distance"),
            .distanceInc = archive.getPoint("distanceInc"),
            .duration = archive.getInteger("duration"),
            .delay = archive.getInteger("delay")};
}

ProfitEffect::ProfitEffect(Point position, DisplayNode& layer) : m_config(GameOptions::PROFIT_EFFECT_CONF) {
    m_canvas.move(position.x, position.y);
    m_canvas.attachTo(layer);
}

ProfitEffect::~ProfitEffect() = default;

void ProfitEffect::appendIfAny(std::string_view icon, std::int32_t count) {
    // Skipped zeros don't count towards the index, so they leave no pause in the sequence.
    if (count == 0)
        return;
    m_elements.push_back(std::make_unique<Element>(icon, count, static_cast<int>(m_elements.size()), *m_config));
    m_elements.back()->canvas.attachTo(m_canvas);
}

void ProfitEffect::appendVec(const ItemUnits& units) {
    for (const ItemUnit& unit : units)
        appendIfAny(unit.desc().icon56, unit.num());
}

void ProfitEffect::appendVecNegative(const ItemUnits& units) {
    // Subtracts with wrapping, as a plain minus would overflow for the lowest 32-bit number.
    for (const ItemUnit& unit : units)
        appendIfAny(unit.desc().icon56, wrappedDifference(0, unit.num()));
}

bool ProfitEffect::tick() {
    // The predicate also ticks the element. erase_if calls it exactly once per element, so none
    // misses a frame or gets two.
    std::erase_if(m_elements, [this](const auto& element) { return element->tick(*m_config); });
    return m_elements.empty();
}

} // namespace quintfell
