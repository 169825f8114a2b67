// The items that guide a new player: the one that asks for the intro, and the hints.

#include "agents/home/themes.h"
#include "game/intro_manager.h"
#include "protocol/home_numbers.h"
#include "servermodel/home/tutorial_items.h"
#include "world/hint/hints_manager.h"
#include "world/world.h"

namespace quintfell {

static const AgentType<Bootstrap> BOOTSTRAP_AGENT{
    .update = [](Bootstrap& bootstrap, World& world) { world.intro().updateBootstrap(bootstrap); },
};

static void showHint(HintItem& hint, World& world) {
    world.hints().update(hint.script(), {&hint, [kept = share(hint)] { kept->notify(); }});
}

static const AgentType<HintItem> HINT_AGENT{
    .update = showHint,
    .remove = [](HintItem& hint, World& world) { world.hints().remove(&hint); },
};

void addHomeTutorial(LocationTable& table) {
    table.agent(HomeItemClass::bootstrap, BOOTSTRAP_AGENT);
    table.agent(HomeItemClass::hint, HINT_AGENT);
}

} // namespace quintfell
