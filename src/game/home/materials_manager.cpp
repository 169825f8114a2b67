/*
 * Holds one counter for each type of goods, with a real and a local value. Queries for an unknown
 * type give 0 without creating a counter, while updates create it on first use. A linked counter
 * can also change through the other list, which m_changed doesn't report.
 */
#include "game/home/materials_manager.h"

#include "core/math/numbers.h"

#include <algorithm>

namespace quintfell {

int MaterialsManager::itemRealNum(std::int32_t packedType) const {
    const GameStat* counter = findCounter(packedType);
    return counter ? counter->realValue() : 0;
}

int MaterialsManager::itemLocalNum(std::int32_t packedType) const {
    const GameStat* counter = findCounter(packedType);
    return counter ? counter->localValue() : 0;
}

bool MaterialsManager::isRealEnough(const ItemUnits& units) const {
    // An empty list counts as enough.
    return std::ranges::all_of(units,
                               [this](const ItemUnit& unit) { return unit.num() <= itemRealNum(unit.packedType()); });
}

bool MaterialsManager::isLocalEnough(const ItemUnits& units) const {
    return std::ranges::all_of(units, [this](const ItemUnit& unit) { return isLocalEnough(unit); });
}

void MaterialsManager::linkStats(std::int32_t packedType, GameStatsList& otherStats, std::string_view otherName) {
    // A counter that already exists for this type is replaced, and its amounts aren't carried over
    // to the shared one.
    m_counters.insert_or_assign(packedType, otherStats.accessStats(otherName));
}

void MaterialsManager::updateRealNum(std::int32_t packedType, int num) {
    accessCounter(packedType).updateRealValue(num);
    m_changed.dispatch();
}

void MaterialsManager::addLocalDelta(std::int32_t packedType, int delta) {
    accessCounter(packedType).addLocalDelta(delta);
    m_changed.dispatch();
}

void MaterialsManager::addLocalDeltas(const ItemUnits& units) {
    // Each unit fires its own signal, so observers can see a state in which only some units are
    // applied.
    for (const ItemUnit& unit : units)
        addLocalDelta(unit.packedType(), unit.num());
}

void MaterialsManager::subtractLocalDeltas(const ItemUnits& units) {
    // A unit of 3 becomes a delta of -3, which takes back what addLocalDeltas() added for the same
    // list.
    for (const ItemUnit& unit : units)
        addLocalDelta(unit.packedType(), wrappedDifference(0, unit.num()));
}

const GameStat* MaterialsManager::findCounter(std::int32_t packedType) const {
    const auto found = m_counters.find(packedType);
    return found != m_counters.end() ? found->second.get() : nullptr;
}

GameStat& MaterialsManager::accessCounter(std::int32_t packedType) {
    // A new type first gets an empty pointer, which is filled here. An existing counter, linked or
    // not, is reused.
    std::shared_ptr<GameStat>& counter = m_counters[packedType];
    if (!counter)
        counter = std::make_shared<GameStat>();
    return *counter;
}

} // namespace quintfell
