/*
 * Turns the outcome of a boss fight or a raid into one form that windows can read. Both parsers
 * build a line for each cat through MissionCatResult::of and hand the lines to the constructor,
 * which sorts them. The lines hold copies of the cats' values, so a result stays the same when the
 * cats change later.
 */
#include "game/results/mission_result_data.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgRaidShared.pb.h"
#include "servermodel/config/gamec.h"
#include "servermodel/home/home_cat.h"

#include <algorithm>
#include <utility>

namespace quintfell {

// The cat must already be in its state after the mission: level, experience and health are read
// from it here, and only the damage and the gain come from the caller.
MissionCatResult MissionCatResult::of(const HomeCat& cat, int damageCaused, int expGained, const Gamec& gamec) {
    return {.level = cat.level(),
            .damageCaused = damageCaused,
            .expCurrent = cat.expNum(),
            .expGained = expGained,
            .speciesIdx = cat.speciesIdx(),
            .speciesName = gamec.catSpeciesName(cat.speciesIdx()),
            .isExpMaxedOut = gamec.isCatExpMaxedOut(cat.level(), cat.expNum()),
            .isHurt = cat.catState() != HomeCatState::Normal};
}

MissionResultData::MissionResultData(int playerExp, int tournamentPoints, ItemUnits mainReward, ItemUnits extraReward,
                                     std::vector<MissionCatResult> cats)
    : m_playerExp(playerExp),
      m_tournamentPoints(tournamentPoints),
      m_mainReward(std::move(mainReward)),
      m_extraReward(std::move(extraReward)),
      m_cats(std::move(cats)) {
    // The key is a pair in descending order, so a cat that reached a new level with 20 gained
    // comes before one that gained 50 without a new level. Ties keep the order of the input. The
    // member is sorted because the parameter has been moved from.
    std::ranges::stable_sort(m_cats, std::greater(),
                             [](const MissionCatResult& cat) { return std::pair(cat.isLeveledUp(), cat.expGained); });
}

MissionResultData MissionResultData::parseBossDefeated(int playerExp, int tournamentPoints, ItemUnits mainReward,
                                                       ItemUnits extraReward, const std::vector<Fighter>& fighters,
                                                       const Gamec& gamec) {
    std::vector<MissionCatResult> cats;
    cats.reserve(fighters.size());
    for (const Fighter& fighter : fighters)
        cats.push_back(MissionCatResult::of(fighter.cat, fighter.damage, fighter.exp, gamec));
    return {playerExp, tournamentPoints, std::move(mainReward), std::move(extraReward), std::move(cats)};
}

MissionResultData MissionResultData::parseRaidResult(const MsgRaidShared::ProtoRaidResult& result,
                                                     const FindCat& findCat, const StylesLib& styles,
                                                     const Gamec& gamec) {
    std::vector<MissionCatResult> cats;
    for (const MsgRaidShared::ProtoCatResult& line : result.cat_result()) {
        // A cat that can't be found costs only its own line; the rewards and the other cats are
        // still shown. Raid lines carry no damage to a boss, hence the 0.
        if (const HomeCat* cat = findCat(line.original_id()))
            cats.push_back(MissionCatResult::of(*cat, 0, line.exp(), gamec));
        else
            Logger::warning(concat("[MissionResultData][parseRaidResult] cat not found: ", line.original_id()));
    }
    return {result.player_exp(), result.tournament_points(), ItemUnit::fromProtoVec(result.main_reward(), styles),
            ItemUnit::fromProtoVec(result.extra_reward(), styles), std::move(cats)};
}

} // namespace quintfell
