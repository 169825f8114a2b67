#include "bindings/query.h"
#include "bindings/raid/raid_bindings.h"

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
        {"goToNextRoom", [](Query& q) { q.world().raidGlobals().goToNextRoom(); }},
    },
    .run = [](Query&) {},
};

} // namespace

void registerRaidMissionBindings(TypeFactory& factory) {
    registerTables(factory, UILinkRaidMission, RaidMissionAction);
}

} // namespace quintfell
