#include "bindings/query.h"
#include "bindings/raid/raid_bindings.h"
#include "game/raid/raid_globals.h"
#include "world/raid/raid_field.h"
#include "world/view.h"

namespace quintfell {

namespace {

const LinkType<void, Query> UILinkRaidMission{
    .name = "link/raidmission",
    .logName = "UILinkRaidMission",
    .watch = [](Query& q) { q.watch(q.world().raidGlobals().missionChanged()); },
    .words{
        {"hasNextRoom", [](Query& q) { q.vote(q.world().raidGlobals().hasNextRoom()); }},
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
