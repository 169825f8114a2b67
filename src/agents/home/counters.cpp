// What the player holds and has reached: fish, coins, stars, energy and the level.

#include "servermodel/home/counters.h"

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "agents/item_stats.h"
#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

// Builds the agent for a plain amount, such as fish or coins. The lambdas hold name and stat
// without copying the text, so both must outlive the agent, as string literals and constants do.
static AgentType<MaterialCounter> materialAgent(const char* name, std::string_view stat) {
    return {
        .make = [name](ItemPtr item, World&) { return std::make_shared<MaterialCounter>(std::move(item), name); },
        .add =
            [stat](MaterialCounter& counter, World& world) {
                // Ties the counter's type to the stat when the counter is added. Updates then pass
                // only the type and the amount.
                world.homeGlobals().materials().linkStats(counter.type(), world.statsList(), stat);
            },
        .update = [](MaterialCounter& counter,
                     World& world) { world.homeGlobals().materials().updateRealNum(counter.type(), counter.num()); },
        .remove = [](MaterialCounter& counter,
                     World& world) { world.homeGlobals().materials().updateRealNum(counter.type(), 0); },
    };
}

// Write and reset both work through this list, so a new energy stat needs only a line here.
static const ItemStats<Energy> ENERGY_STATS{
    {GameOptions::STATS_ID_ENERGY, &Energy::num},
    {GameOptions::STATS_ID_ENERGY_MAX, &Energy::max},
};

static void updateEnergy(Energy& energy, World& world) {
    ENERGY_STATS.write(energy, world.statsList());
    // The timer and the refill boost go to the process under the id that removeEnergy uses. The
    // two ids must match, or the process would outlast the energy item.
    world.gameProcesses().update(GameOptions::PROCESS_ID_ENERGY_RESTORE, energy.timer(), energy.refillBoost());
}

static void removeEnergy(Energy&, World& world) {
    ENERGY_STATS.reset(world.statsList());
    world.gameProcesses().remove(GameOptions::PROCESS_ID_ENERGY_RESTORE);
}

static const ItemStats<PlayerLevel> LEVEL_STATS{
    {GameOptions::STATS_ID_PLAYER_LEVEL, &PlayerLevel::level},
    {GameOptions::STATS_ID_PLAYER_EXP, &PlayerLevel::expNum},
    {GameOptions::STATS_ID_PLAYER_EXP_NEXT, &PlayerLevel::expNext},
};

// Level and experience go only to the stats list, so there is no manager to tell when the item is
// removed.
static const AgentType<PlayerLevel> LEVEL_AGENT{
    .update = [](PlayerLevel& level, World& world) { LEVEL_STATS.write(level, world.statsList()); },
    .remove = [](PlayerLevel&, World& world) { LEVEL_STATS.reset(world.statsList()); },
};

void addHomeCounters(LocationTable& table) {
    table.agent(HomeItemClass::fish, materialAgent("Fish", GameOptions::STATS_ID_FISH));
    table.agent(HomeItemClass::coins, materialAgent("Coins", GameOptions::STATS_ID_COINS));
    table.agent(HomeItemClass::stars, materialAgent("Stars", GameOptions::STATS_ID_STARS));
    // Energy is spelled out since a braced list gives nothing to deduce it from, unlike the typed
    // AgentType values around it.
    table.agent<Energy>(HomeItemClass::energy, {.update = updateEnergy, .remove = removeEnergy});
    table.agent(HomeItemClass::playerLevel, LEVEL_AGENT);
    table.notification(HomeNotificationType::PlayerLevelUp, [](const ItemNotify& told, World&) {
        HomeNotifications::debug("player leveled up: ", told.arg1());
    });
}

} // namespace quintfell
