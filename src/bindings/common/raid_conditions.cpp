/*
 * Provides two conditions for the raid screens, which hold while a theft target or an attack
 * victim is selected and watch the signal for that same selection.
 */
#include "bindings/common/common_bindings.h"
#include "game/raid/raid_globals.h"
#include "ui/condition/condition.h"
#include "world/world.h"

namespace quintfell {

// The cast is to a reference, so a context that isn't a World throws std::bad_cast instead of
// giving null.
static RaidGlobals& raidOf(UIContext& game) {
    return dynamic_cast<World&>(game).raidGlobals();
}

static const ConditionType ConditionFishBoxSelected{
    .name = "condition/fishBoxSelected",
    .watch = [](ICondition& self, auto& game, auto&) { self.watch(raidOf(game).theft().targetChanged()); },
    .holds = [](auto& game, auto&) { return raidOf(game).theft().targetOrNull() != nullptr; },
};

static const ConditionType ConditionHostCatSelected{
    .name = "condition/hostCatSelected",
    .watch = [](ICondition& self, auto& game, auto&) { self.watch(raidOf(game).attack().victimChanged()); },
    .holds = [](auto& game, auto&) { return raidOf(game).attack().victimOrNull() != nullptr; },
};

void registerRaidConditions(TypeFactory& factory) {
    ConditionFishBoxSelected.registerIn(factory);
    ConditionHostCatSelected.registerIn(factory);
}

} // namespace quintfell
