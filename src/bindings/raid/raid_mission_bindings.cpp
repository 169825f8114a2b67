#include "bindings/query.h"
#include "bindings/raid/raid_bindings.h"
#include "core/stats/game_stats.h"
#include "core/text/concat.h"
#include "game/raid/raid_globals.h"
#include "servermodel/config/game_options.h"
#include "world/raid/raid_field.h"
#include "world/view.h"

namespace quintfell {

namespace {

// Returns the number of failed thefts that wakes the house up.
int allowedFails(Query& q) {
    const RaidMission* mission = q.world().raidGlobals().missionOrNull();
    return mission ? mission->allowedFails() : 0;
}

// Returns the number of failed thefts that the player has seen so far.
int shownFails(Query& q) {
    return q.world().statsList().getLocalValue(GameOptions::STATS_ID_RAID_FAILS);
}

void watchMission(Query& q) {
    q.watch(q.world().raidGlobals().missionChanged(),
            q.world().statsList().accessStats(GameOptions::STATS_ID_RAID_FAILS)->changed());
}

const LinkType<void, Query> UILinkRaidMission{
    .name = "link/raidmission",
    .logName = "UILinkRaidMission",
    .watch = watchMission,
    .words{
        {"hasNextRoom", [](Query& q) { q.vote(q.world().raidGlobals().hasNextRoom()); }},
        {"allowsFail", [](Query& q) { q.vote(q.integer("index") < allowedFails(q)); }},
        {"fails", [](Query& q) { q.push(concat(shownFails(q), "/", allowedFails(q))); }},
        {"isOneFailLeft", [](Query& q) { q.vote(shownFails(q) > 0 && shownFails(q) == allowedFails(q) - 1); }},
        {"isHouseAwake", [](Query& q) { q.vote(shownFails(q) > 0 && shownFails(q) >= allowedFails(q)); }},
    },
};

const ActionType<void, Query> RaidMissionAction{
    .name = "action/raidmission",
    .logName = "RaidMissionAction",
    .words{
        {"goToNextRoom", [](const Query& q) { q.world().raidGlobals().goToNextRoom(); }},
    },
    .run = [](const Query&) {},
};

void finishRaid(const Query& q) {
    q.view().raidField().resetActionStatus();
    q.world().raidGlobals().finish();
}

const ActionType<void, Query> RaidAction{
    .name = "action/raid",
    .logName = "RaidAction",
    .words{
        {"finish", finishRaid},
        {"leave", [](const Query& q) { q.view().leave(View::Screen::RAID); }},
    },
    .run = [](const Query&) {},
};

} // namespace

void registerRaidMissionBindings(TypeFactory& factory) {
    registerTables(factory, UILinkRaidMission, RaidMissionAction, RaidAction);
}

} // namespace quintfell
