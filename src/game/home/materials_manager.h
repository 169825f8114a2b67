#pragma once

#include "core/events/signal.h"
#include "core/stats/game_stats.h"
#include "servermodel/config/item_unit.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>

namespace quintfell {

// How much the player has of every kind of goods, by packed type. The real amount is the server's; the local one is
// what the player sees, and differs while an effect is still on its way.
class MaterialsManager {
public:
    // Tells of every write, also one that changes nothing.
    IObservable& changed() { return m_changed; }

    int itemRealNum(std::int32_t packedType) const;
    int itemLocalNum(std::int32_t packedType) const;

    bool isLocalEnough(const ItemUnit& unit) const { return unit.num() <= itemLocalNum(unit.packedType()); }

    // Each unit is compared by itself.
    bool isRealEnough(const ItemUnits& units) const;
    bool isLocalEnough(const ItemUnits& units) const;

    // From now on the amount and a stat of the other list are one counter.
    void linkStats(std::int32_t packedType, GameStatsList& otherStats, std::string_view otherName);

    void updateRealNum(std::int32_t packedType, int num);
    void addLocalDelta(std::int32_t packedType, int delta);
    void addLocalDeltas(const ItemUnits& units);
    void subtractLocalDeltas(const ItemUnits& units);

private:
    const GameStat* findCounter(std::int32_t packedType) const;
    GameStat& accessCounter(std::int32_t packedType);

    std::map<std::int32_t, std::shared_ptr<GameStat>> m_counters;
    Signal m_changed;
};

} // namespace quintfell
