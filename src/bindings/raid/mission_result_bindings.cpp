#include "bindings/raid/raid_bindings.h"
#include "bindings/reward_words.h"
#include "game/results/mission_result_data.h"
#include "game/results/mission_result_manager.h"
#include "servermodel/config/gamec.h"

// These links observe no signals, because a result is set before its window opens and never changes.

namespace quintfell {

namespace {

const MissionResultData* currentResult(const Query& q) {
    return q.world().missionResult().currentOrNull();
}

// Returns the entry at "index" of one of the result's lists.
template <auto list>
auto entryOfResult(const Query& q) {
    const MissionResultData* result = currentResult(q);
    return result ? entry((result->*list)(), q.integer("index")) : nullptr;
}

const LinkType<const MissionResultData*, Query> UILinkMissionResult{
    .name = "link/missionresult",
    .logName = "UILinkMissionResult",
    .subject = currentResult,
    .words{
        {"playerExp", [](auto& result, Query& q) { pushDelta(result.playerExp(), q); }},
        {"hasPlayerExp", [](auto& result, Query& q) { q.vote(result.playerExp() != 0); }},
        {"hasTournamentPoints", [](auto& result, Query& q) { q.vote(result.tournamentPoints() != 0); }},
        {"tournamentPoints", [](auto& result, Query& q) { pushDelta(result.tournamentPoints(), q); }},
        {"tournamentPointsColor", [](auto& result, Query& q) { pushDeltaColor(result.tournamentPoints(), q); }},
    },
};

double expPhaseOf(const MissionCatResult& cat, const Gamec& gamec) {
    const double needed = gamec.catExpForNextLevel(cat.level);
    return needed != 0 ? cat.expCurrent / needed : 0;
}

const LinkType<const MissionCatResult*, Query> UILinkMissionCatResult{
    .name = "link/missioncatresult",
    .logName = "UILinkMissionCatResult",
    .subject = entryOfResult<&MissionResultData::cats>,
    .words{
        {"expGained", [](auto& cat, Query& q) { pushDelta(cat.expGained, q); }},
        {"expStats", [](auto& cat, Query& q) { q.push(q.gamec().catExpStats(cat.level, cat.expCurrent)); }},
        {"expPhase", [](auto& cat, Query& q) { q.push(expPhaseOf(cat, q.gamec())); }},
        {"isLeveledUp", [](auto& cat, Query& q) { q.vote(cat.isLeveledUp()); }},
        {"speciesIdx", [](auto& cat, Query& q) { q.push(cat.speciesIdx); }},
        {"isExpMaxedOut", [](auto& cat, Query& q) { q.vote(cat.isExpMaxedOut); }},
        {"isHurt", [](auto& cat, Query& q) { q.vote(cat.isHurt); }},
    },
};

const LinkType<const ItemUnit*, Query> UILinkMissionReward{
    .name = "link/missionreward",
    .logName = "UILinkMissionReward",
    .subject = entryOfResult<&MissionResultData::mainReward>,
    .words = rewardWords(),
};

const LinkType<const ItemUnit*, Query> UILinkMissionExtras{
    .name = "link/missionextras",
    .logName = "UILinkMissionExtras",
    .subject = entryOfResult<&MissionResultData::extraReward>,
    .words = rewardWords(),
};

} // namespace

void registerMissionResultBindings(TypeFactory& factory) {
    registerTables(factory, UILinkMissionResult, UILinkMissionCatResult, UILinkMissionReward, UILinkMissionExtras);
}

} // namespace quintfell
