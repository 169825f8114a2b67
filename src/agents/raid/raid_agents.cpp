/*
 * Defines what each class of raid item does to the world and registers these rows, with the raid's
 * notifications, in a LocationTable. ItemAgent later runs the steps: most pass the item on to the
 * raid's globals or the inventory. No row has an "add" step, so adding an item to the world only
 * makes its widget, where the row has one.
 */
#include "agents/raid/raid_agents.h"

#include "agents/item_stats.h"
#include "agents/location_table.h"
#include "game/inventory.h"
#include "game/raid/raid_globals.h"
#include "servermodel/config/game_options.h"
#include "servermodel/raid/raid_mission.h"
#include "world/raid/fish_box_widget.h"
#include "world/raid/host_cat_widget.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

namespace {

// The cats need the game's configuration besides their item, so their rows can't rely on the
// default Maker.
template <class AnyCat>
std::shared_ptr<AnyCat> makeRaidCat(ItemPtr item, World& world) {
    return std::make_shared<AnyCat>(std::move(item), world.gamec());
}

// Makes a widget that shows each attempt on its item as soon as it is sent to the server.
template <class Widget, auto show, class Target>
std::unique_ptr<WidgetBase> makeTargetWidget(Target& target, World& world) {
    auto widget = std::make_unique<Widget>(target, world);
    // The item can outlive its widget, which the field disposes of, so the callback holds a Ref
    // and checks it on each attempt. std::invoke lets "show" be either a free function or a member
    // function of the widget.
    target.onAttempt = [shown = Ref<Widget>(*widget)](const VisitorCat& cat, const ToolIds& tools) {
        if (shown)
            std::invoke(show, *shown, cat, tools);
    };
    return widget;
}

// Drops the cat, because startAttack() takes only the tools while onAttempt passes both.
void showAttack(HostCatWidget& widget, const VisitorCat&, const ToolIds& tools) {
    widget.startAttack(tools);
}

// ItemAgent runs these steps before it updates or removes the widget, so the widget is updated
// after the attack data and still exists during the "remove" step.
const AgentType<HostCat> HOST_CAT_AGENT{
    .make = makeRaidCat<HostCat>,
    .widget = makeTargetWidget<HostCatWidget, showAttack, HostCat>,
    .update = [](HostCat& cat, World& world) { world.raidGlobals().attack().updateHostCat(cat); },
    .remove = [](HostCat& cat, World& world) { world.raidGlobals().attack().removeHostCat(cat); },
};

// Has no "make", since a FishBox is constructed from its item alone.
const AgentType<FishBox> FISH_BOX_AGENT{
    .widget = makeTargetWidget<FishBoxWidget, &FishBoxWidget::startTheftChoreography, FishBox>,
    .update = [](FishBox& box, World& world) { world.raidGlobals().theft().updateFishBox(box); },
    .remove = [](FishBox& box, World& world) { world.raidGlobals().theft().removeFishBox(box); },
};

const AgentType<VisitorCat> VISITOR_CAT_AGENT{
    .make = makeRaidCat<VisitorCat>,
    .update = [](VisitorCat& cat, World& world) { world.raidGlobals().updateVisitorCat(cat); },
    .remove = [](VisitorCat& cat, World& world) { world.raidGlobals().removeVisitorCat(cat); },
};

const ItemStats<RaidMission> MISSION_STATS{
    {GameOptions::STATS_ID_RAID_FAILS, &RaidMission::failsNum},
    {GameOptions::STATS_ID_RAID_KEYS_FOUND, &RaidMission::keysFound},
    {GameOptions::STATS_ID_RAID_KEYS_REQUIRED, &RaidMission::keysRequired},
};

void showMission(RaidMission& mission, World& world) {
    MISSION_STATS.write(mission, world.statsList());
    world.raidGlobals().updateMission(mission);
    world.view().raidField().updateRoom(mission.roomIdx());
}

// Undoes showMission() in the same order. The stats must be set to 0 here, or the values of the
// last mission would stay in the list.
void forgetMission(RaidMission& mission, World& world) {
    MISSION_STATS.reset(world.statsList());
    world.raidGlobals().removeMission(mission);
    world.view().raidField().updateRoom(0);
}

// The three tool classes share one type and differ only in the kind, which comes from the row and
// not from the item.
AgentType<ActionTool> actionToolAgent(ActionTool::Kind kind) {
    return {
        .make = [kind](ItemPtr item, World&) { return std::make_shared<ActionTool>(std::move(item), kind); },
        .update = [](ActionTool& tool, World& world) { world.inventory().updateActionTool(tool); },
        .remove = [](ActionTool& tool, World& world) { world.inventory().removeActionTool(tool); },
    };
}

} // namespace

LocationAgents raidAgents(World& world) {
    LocationTable table("Raid", world);
    table.agent(RaidItemClass::hostCat, HOST_CAT_AGENT);
    table.agent(RaidItemClass::fishBox, FISH_BOX_AGENT);
    table.agent(RaidItemClass::visitorCat, VISITOR_CAT_AGENT);
    table.agent(RaidItemClass::raidMission, AgentType<RaidMission>{.update = showMission, .remove = forgetMission});
    table.agent(RaidItemClass::thiefTool, actionToolAgent(ActionTool::Kind::THIEF));
    table.agent(RaidItemClass::killerTool, actionToolAgent(ActionTool::Kind::KILLER));
    table.agent(RaidItemClass::universalTool, actionToolAgent(ActionTool::Kind::UNIVERSAL));
    // Must come before locationAgents(), which copies the reactions; a notification added
    // afterwards would be logged as unknown.
    addRaidNotifications(table);
    return table.locationAgents();
}

} // namespace quintfell
