/*
 * Hands out random places for widgets, kept by type and read from tagged slots of the background.
 * Each type has a list of free points: acquirePosition takes one out, and the lease puts it back
 * on release. The list is shared, and a lease holds only a weak pointer to it, so a lease may
 * outlive the positions. When the list is empty, it is refilled from the reserve, if the type has
 * one.
 */
#include "world/field/field_positions.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/text/concat.h"
#include "display/animation/composite_animation.h"
#include "display/animation/composite_animation_slot.h"

namespace quintfell {

namespace {

// Returns the current places of the slots with these tags. `find` returns the slots for a tag.
std::vector<Point> placesOf(const std::vector<std::string>& tags, auto find) {
    std::vector<Point> places;
    for (const std::string& tag : tags) {
        const std::vector<CompositeAnimationSlot*> slots = find(tag);
        // A tag without slots is logged and skipped; the other tags still give their places.
        if (slots.empty())
            Logger::warning("[FieldBase] can't find position slot: " + tag);
        for (const CompositeAnimationSlot* slot : slots) {
            const Transform place = slot->getTransform();
            places.push_back({1.0 * toInt32(place.extractX()), 1.0 * toInt32(place.extractY())});
        }
    }
    return places;
}

} // namespace

// Emptying m_free makes a second call do nothing, so the destructor doesn't return a point that
// was already released. A lease that was moved from has an empty pointer as well.
void PositionLease::release() {
    if (const auto free = std::exchange(m_free, {}).lock())
        free->push_back(m_point);
}

// With a position at (100, 200) and a reserve at (300, 200), the first call frees (300, 200), the
// second (160, 175) and (360, 175), the third (220, 150) and (420, 150). The contents of the free
// list are replaced, not the list itself, so that older leases can still return their points to
// it.
void FieldPositions::Places::openReserve() {
    constexpr Point ASIDE{60, -25};
    if (reserve.empty())
        return;
    *free = reserve;
    for (Point& place : all)
        place = place + ASIDE;
    reserve = all;
}

void FieldPositions::initPositions(std::string_view type, const std::vector<std::string>& tags,
                                   const CompositeAnimation& background) {
    const auto firstSlot = [&](const std::string& tag) {
        CompositeAnimationSlot* slot = background.getOneSlotOrNullByTag(tag);
        return slot ? std::vector{slot} : std::vector<CompositeAnimationSlot*>();
    };
    Places& places = m_places[std::string(type)];
    for (const Point place : placesOf(tags, firstSlot)) {
        places.free->push_back(place);
        // This second list also keeps the places that are taken, because openReserve() derives the
        // shifted ones from all of them.
        places.all.push_back(place);
    }
    if (places.free->empty())
        Logger::warning(concat("[FieldBase] no slots for type: ", type));
}

void FieldPositions::initReserve(std::string_view type, const std::vector<std::string>& tags,
                                 const CompositeAnimation& background) {
    const auto allSlots = [&](const std::string& tag) { return background.getSlotsOrNullByTag(tag); };
    // A type may have a reserve alone; its first acquirePosition() then opens it.
    Places& places = m_places[std::string(type)];
    for (const Point place : placesOf(tags, allSlots)) {
        places.reserve.push_back(place);
        places.all.push_back(place);
    }
}

PositionLease FieldPositions::acquirePosition(std::string_view type) {
    const auto known = m_places.find(type);
    if (known != m_places.end() && known->second.free->empty())
        known->second.openReserve();
    // The free list is checked again, because openReserve() changes nothing for a type without a
    // reserve.
    if (known == m_places.end() || known->second.free->empty()) {
        Logger::warning(concat("[FieldBase][acquirePosition] ",
                               known == m_places.end() ? "unknown position type: " : "out of positions: ", type));
        return {};
    }
    std::vector<Point>& free = *known->second.free;
    const auto chosen = free.begin() + toInt32(RandomUtils::numberRange(0, static_cast<double>(free.size())));
    // The point is copied first, because erase() invalidates the iterator.
    const Point point = *chosen;
    free.erase(chosen);
    return {known->second.free, point};
}

} // namespace quintfell
