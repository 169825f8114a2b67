#pragma once

#include "core/events/signal.h"
#include "core/stats/game_stats.h"
#include "servermodel/config/item_unit.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>

namespace quintfell {

// The player's amount of each kind of goods, by packed type. The real amount is the server's. The local amount is the
// one on the screen, which differs while an effect is still running.
class MaterialsManager {
public:
    // Fires for every update through this class, even if it doesn't change the amount.
    IObservable& changed() { return m_changed; }

    int itemRealNum(std::int32_t packedType) const;
    int itemLocalNum(std::int32_t packedType) const;

    bool isLocalEnough(const ItemUnit& unit) const { return unit.num() <= itemLocalNum(unit.packedType()); }

    // Compares each unit separately, even if two have the same type.
    bool isRealEnough(const ItemUnits& units) const;
    bool isLocalEnough(const ItemUnits& units) const;

    // Makes the amount and a stat of another list share one counter from now on.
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
