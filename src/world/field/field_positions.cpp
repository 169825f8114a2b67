#include "world/field/field_positions.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/text/concat.h"
#include "display/animation/composite_animation.h"
#include "display/animation/composite_animation_slot.h"

namespace quintfell {

void PositionLease::release() {
    if (const auto free = std::exchange(m_free, {}).lock())
        free->push_back(m_point);
}

void FieldPositions::initPositions(std::string_view type, const std::vector<std::string>& tags,
                                   const CompositeAnimation& background) {
    auto& free = m_free[std::string(type)];
    if (!free)
        free = std::make_shared<std::vector<Point>>();
    for (const std::string& tag : tags) {
        const CompositeAnimationSlot* slot = background.getOneSlotOrNullByTag(tag);
        if (!slot) {
            Logger::warning("[FieldBase] can't find position slot: " + tag);
            continue;
        }
        const Transform place = slot->getTransform();
        free->push_back({1.0 * toInt32(place.extractX()), 1.0 * toInt32(place.extractY())});
    }
    if (free->empty())
        Logger::warning(concat("[FieldBase] no slots for type: ", type));
}

PositionLease FieldPositions::acquirePosition(std::string_view type) {
    const auto known = m_free.find(type);
    if (known == m_free.end() || known->second->empty()) {
        Logger::warning(concat("[FieldBase][acquirePosition] ",
                               known == m_free.end() ? "unknown position type: " : "out of positions: ", type));
        return {};
    }
    std::vector<Point>& free = *known->second;
    const auto chosen = free.begin() + toInt32(RandomUtils::numberRange(0, static_cast<double>(free.size())));
    const Point point = *chosen;
    free.erase(chosen);
    return {known->second, point};
}

} // namespace quintfell
