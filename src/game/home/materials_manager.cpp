#include "game/home/materials_manager.h"

#include "core/math/numbers.h"

#include <algorithm>
#include <string>

namespace quintfell {

int MaterialsManager::itemRealNum(std::int32_t packedType) const {
    return m_stats.getRealValue(std::to_string(packedType));
}

int MaterialsManager::itemLocalNum(std::int32_t packedType) const {
    return m_stats.getLocalValue(std::to_string(packedType));
}

bool MaterialsManager::isLocalEnough(const ItemUnits& units) const {
    return std::ranges::all_of(units, [this](const ItemUnit& unit) { return isLocalEnough(unit); });
}

void MaterialsManager::linkStats(std::int32_t packedType, GameStatsList& otherStats, std::string_view otherName) {
    m_stats.link(std::to_string(packedType), otherStats, otherName);
}

void MaterialsManager::updateRealNum(std::int32_t packedType, int num) {
    m_stats.updateStatsRealValue(std::to_string(packedType), num);
    m_changed.dispatch();
}

void MaterialsManager::addLocalDelta(std::int32_t packedType, int delta) {
    m_stats.addStatsLocalDelta(std::to_string(packedType), delta);
    m_changed.dispatch();
}

void MaterialsManager::addLocalDeltas(const ItemUnits& units) {
    for (const ItemUnit& unit : units)
        addLocalDelta(unit.packedType(), unit.num());
}

void MaterialsManager::subtractLocalDeltas(const ItemUnits& units) {
    for (const ItemUnit& unit : units)
        addLocalDelta(unit.packedType(), wrappedDifference(0, unit.num()));
}

} // namespace quintfell
