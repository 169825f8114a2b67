#include "bindings/modules/module_bindings.h"
#include "bindings/reward_words.h"
#include "game/modules/starter_pack_manager.h"

namespace quintfell {

namespace {

// This link never votes: it pushes "isReady" as a value.
const LinkType<void, Query> UILinkStarterPack{
    .name = "link/starterpack",
    .logName = "UILinkStarterPack",
    .watch = [](Query& q) { q.watch(q.world().starterPack().changed()); },
    .words{
        {"price", [](Query& q) { q.push(q.world().starterPack().price()); }},
        {"isReady", [](Query& q) { q.push(q.world().starterPack().isReady()); }},
    },
    .answer = [](Query& q) { q.warnUnknownOrAbsentWord(); },
};

const LinkType<const ItemUnit*, Query> UILinkStarterPackReward{
    .name = "link/starterpackreward",
    .logName = "UILinkStarterPackReward",
    .subject = [](const Query& q) { return entry(q.world().starterPack().reward(), q.integer("index")); },
    .words = rewardWords(),
};

const ActionType<void, Query> UIActionStarterPack{
    .name = "action/starterpack",
    .logName = "UIActionStarterPack",
    .words{
        {"purchase", [](const Query& q) { q.world().starterPack().purchase(); }},
    },
    .run = [](const Query&) {},
};

} // namespace

void registerStarterPackBindings(TypeFactory& factory) {
    registerTables(factory, UILinkStarterPack, UILinkStarterPackReward, UIActionStarterPack);
}

} // namespace quintfell
