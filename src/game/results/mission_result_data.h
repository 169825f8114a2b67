#pragma once

#include "protocol/messages.h"
#include "servermodel/config/item_unit.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace quintfell {

class Gamec;
class HomeCat;

// The result of a mission for one cat. The level and the experience are those after the mission.
struct MissionCatResult {
    static MissionCatResult of(const HomeCat& cat, int damageCaused, int expGained, const Gamec& gamec);

    bool isLeveledUp() const { return expCurrent < expGained; }

    int level = 0;
    int damageCaused = 0; // the damage to the boss
    int expCurrent = 0;   // the experience within the level
    int expGained = 0;
    int speciesIdx = 0;
    std::string speciesName;
    bool isExpMaxedOut = false;
    bool isHurt = false;
};

// The result of a raid or of a fight with the boss.
class MissionResultData {
public:
    // Finds a cat by the id of its item. Returns null for a cat that isn't at home.
    using FindCat = std::function<const HomeCat*(std::int32_t id)>;

    struct Fighter {
        const HomeCat& cat;
        int damage = 0;
        int exp = 0;
    };

    MissionResultData(int playerExp, int tournamentPoints, ItemUnits mainReward, ItemUnits extraReward,
                      std::vector<MissionCatResult> cats);

    static MissionResultData parseBossDefeated(int playerExp, int tournamentPoints, ItemUnits mainReward,
                                               ItemUnits extraReward, const std::vector<Fighter>& fighters,
                                               const Gamec& gamec);
    static MissionResultData parseBossSurvived(const std::vector<Fighter>& fighters, const Gamec& gamec) {
        return parseBossDefeated(0, 0, {}, {}, fighters, gamec);
    }
    static MissionResultData parseRaidResult(const MsgRaidShared::ProtoRaidResult& result, const FindCat& findCat,
                                             const StylesLib& styles, const Gamec& gamec);

    int playerExp() const { return m_playerExp; }
    int tournamentPoints() const { return m_tournamentPoints; }
    const ItemUnits& mainReward() const { return m_mainReward; }
    const ItemUnits& extraReward() const { return m_extraReward; }

    // Cats with a new level come first. Both they and the others are sorted by gained experience, the most first.
    const std::vector<MissionCatResult>& cats() const { return m_cats; }

private:
    int m_playerExp;
    int m_tournamentPoints;
    ItemUnits m_mainReward;
    ItemUnits m_extraReward;
    std::vector<MissionCatResult> m_cats;
};

} // namespace quintfell
