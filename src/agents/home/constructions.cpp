// The tool factory, the incubator and the soul storage, with their products and upgrades.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "agents/item_stats.h"
#include "game/home/home_globals.h"
#include "servermodel/config/game_options.h"
#include "world/home/construction_widget.h"

namespace quintfell {

static const AgentType<ToolFactory> FACTORY_AGENT{
    .widget = widgetOfClass<ConstructionWidget>,
    .update = [](ToolFactory& factory, World& world) { world.homeGlobals().factory().updateAgent(factory); },
    .remove = [](ToolFactory& factory, World& world) { world.homeGlobals().factory().removeAgent(factory); },
};

// Ties each stat id to the member of Incubator that supplies its value. Both write and reset go
// through this table, so a stat that is added here is also covered when the incubator is removed.
static const ItemStats<Incubator> INCUBATOR_STATS{
    {GameOptions::STATS_ID_INCUBATOR_LEVEL, &Incubator::level},
    {GameOptions::STATS_ID_INCUBATOR_CAT_LEVEL, &Incubator::catLevel},
    {GameOptions::STATS_ID_INCUBATOR_CAT_LEVEL_NEXT, &Incubator::nextCatLevel},
    {GameOptions::STATS_ID_INCUBATOR_CAT_PRICE, &Incubator::soulsForCat},
    {GameOptions::STATS_ID_INCUBATOR_CAT_PRICE_NEXT, &Incubator::nextSoulsForCat},
    {GameOptions::STATS_ID_INCUBATOR_PRODUCTION_TIME, &Incubator::processDuration},
    {GameOptions::STATS_ID_INCUBATOR_PRODUCTION_TIME_NEXT, &Incubator::nextProductionTime},
};

static void updateIncubator(Incubator& incubator, World& world) {
    INCUBATOR_STATS.write(incubator, world.statsList());
    world.homeGlobals().incubator().updateAgent(incubator);
}

static void removeIncubator(Incubator& incubator, World& world) {
    // The stat ids in the table are enough for a reset, so no incubator is passed.
    INCUBATOR_STATS.reset(world.statsList());
    world.homeGlobals().incubator().removeAgent(incubator);
}

static const AgentType<Incubator> INCUBATOR_AGENT{
    .widget = widgetOfClass<ConstructionWidget>,
    .update = updateIncubator,
    .remove = removeIncubator,
};

static const ItemStats<Souls> SOULS_STATS{
    {GameOptions::STATS_ID_SOULS_LEVEL, &Souls::level},
    {GameOptions::STATS_ID_SOULS_MAX, &Souls::max},
    {GameOptions::STATS_ID_SOULS_MAX_NEXT, &Souls::maxNext},
};

// Links the stored amount to its stat by material type. SOULS_STATS leaves the amount out and
// holds only the level and the limits.
static void addSouls(Souls& souls, World& world) {
    world.homeGlobals().materials().linkStats(souls.type(), world.statsList(), GameOptions::STATS_ID_SOULS);
}

// The amount goes to the materials under the type that addSouls linked to STATS_ID_SOULS, while
// the level and the limits are written to the stats list directly. A new value has to take one of
// these two ways.
static void updateSouls(Souls& souls, World& world) {
    world.homeGlobals().materials().updateRealNum(souls.type(), souls.num());
    SOULS_STATS.write(souls, world.statsList());
}

static void removeSouls(Souls& souls, World& world) {
    // The material is kept with an amount of zero, under the same type that updateSouls reports.
    world.homeGlobals().materials().updateRealNum(souls.type(), 0);
    SOULS_STATS.reset(world.statsList());
}

static const AgentType<Souls> SOULS_AGENT{
    .widget = widgetOfClass<ConstructionWidget>,
    .add = addSouls,
    .update = updateSouls,
    .remove = removeSouls,
};

// arg1 is the id of the item that produced something, arg2 and arg3 are the type and the number of
// its product. If no widget has that id, findWidget logs a warning and the effect is left out.
static void applyItemProduced(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[ItemProduced] [factory=", told.arg1(), " type=", told.arg2(), " num=", told.arg3());
    if (auto* factory = HomeNotifications::findWidget<ConstructionWidget>(world, told.arg1(), "factory"))
        factory->playProfitEffect(told.arg2(), told.arg3());
}

// Works for the factory, the incubator and the soul storage alike, because their agents all use
// ConstructionWidget. Another widget class for one of them would need its own lookup here.
static void applyUpgradeComplete(const ItemNotify& told, World& world) {
    HomeNotifications::debug("[UpgradeComplete] item=", told.arg1());
    if (auto* target = HomeNotifications::findWidget<ConstructionWidget>(world, told.arg1(), "target"))
        target->playUpgradeEffect();
}

void addHomeConstructions(LocationTable& table) {
    table.agent(HomeItemClass::toolFactory, FACTORY_AGENT);
    table.agent(HomeItemClass::incubator, INCUBATOR_AGENT);
    table.agent(HomeItemClass::souls, SOULS_AGENT);
    table.notification(HomeNotificationType::ItemProduced, applyItemProduced);
    table.notification(HomeNotificationType::UpgradeComplete, applyUpgradeComplete);
}

} // namespace quintfell
