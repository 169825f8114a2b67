// The quest, the gate to raids, and the packs of raid tools that are for sale.

#include "agents/home/themes.h"
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "protocol/home_numbers.h"
#include "servermodel/home/map_items.h"
#include "servermodel/home/quest.h"
#include "servermodel/home/tools.h"
#include "world/world.h"

namespace quintfell {

// Quest needs the styles library besides its item, so its agent brings a make function.
static std::shared_ptr<Quest> makeQuest(ItemPtr item, World& world) {
    return std::make_shared<Quest>(std::move(item), world.homeGlobals().stylesLib());
}

static const AgentType<Quest> QUEST_AGENT{
    .make = makeQuest,
    .update = [](Quest& quest, World& world) { world.homeGlobals().updateQuest(quest); },
    .remove = [](Quest& quest, World& world) { world.homeGlobals().removeQuest(quest); },
};

// Like the quest, the gate is handed to homeGlobals() itself and not to a separate manager. Update
// passes on a new gate as well as a changed one.
static const AgentType<DevGate> GATE_AGENT{
    .update = [](DevGate& gate, World& world) { world.homeGlobals().updateDevGate(gate); },
    .remove = [](DevGate& gate, World& world) { world.homeGlobals().removeDevGate(gate); },
};

// The pack goes to the inventory as a lot for purchase, through methods of its own. Both steps
// pass the pack itself, so the inventory can tell which lot is meant.
static const AgentType<RaidTool> TOOL_PACK_AGENT{
    .update = [](RaidTool& pack, World& world) { world.inventory().updateToolPurchaseLot(pack); },
    .remove = [](RaidTool& pack, World& world) { world.inventory().removeToolPurchaseLot(pack); },
};

void addHomeErrands(LocationTable& table) {
    table.agent(HomeItemClass::quest, QUEST_AGENT);
    table.agent(HomeItemClass::devGate, GATE_AGENT);
    table.agent(HomeItemClass::raidTool, TOOL_PACK_AGENT);
}

} // namespace quintfell
