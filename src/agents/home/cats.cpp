// The player's cats and their medicines; therapy, birth and merge.

#include "agents/home/home_notifications.h"
#include "agents/home/themes.h"
#include "core/scripts/commands.h"
#include "core/scripts/frame_items.h"
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"
#include "servermodel/config/game_options.h"
#include "servermodel/home/home_cat.h"
#include "servermodel/home/tools.h"
#include "world/effects/widget_effects.h"
#include "world/home/construction_widget.h"
#include "world/home/home_cat_widget.h"
#include "world/view.h"

namespace quintfell {

// Cats have a widget in the garden, and HomeGlobals keeps track of them. Medicines, below, name no
// widget class and go to the inventory instead.
static const AgentType<HomeCat> CAT_AGENT{
    .make = [](ItemPtr item, World& world) { return std::make_shared<HomeCat>(std::move(item), world.gamec()); },
    .widget = widgetOfClass<HomeCatWidget>,
    .update = [](HomeCat& cat, World& world) { world.homeGlobals().updateCat(cat); },
    .remove = [](HomeCat& cat, World& world) { world.homeGlobals().removeCat(cat); },
};

// Both kinds of medicine share the class HomeCatTool and differ only in the state they cure. The
// state is captured by value, because the agent outlives this call.
static AgentType<HomeCatTool> medicineAgent(HomeCatState cured) {
    return {
        .make = [cured](ItemPtr item, World&) { return std::make_shared<HomeCatTool>(std::move(item), cured); },
        .update = [](HomeCatTool& medicine, World& world) { world.inventory().updateMedicine(medicine); },
        .remove = [](HomeCatTool& medicine, World& world) { world.inventory().removeMedicine(medicine); },
    };
}

// Makes the reaction for one kind of therapy; the member pointer selects the animation to start on
// the cat. The reaction keeps only a view of the kind, so the text must live as long as the table,
// as a literal does.
static LocationTable::Reaction therapy(std::string_view kind, void (HomeCatWidget::*start)(bool)) {
    return [=](const ItemNotify& told, World& world) {
        HomeNotifications::debug(kind, " therapy: cat=", told.arg1(), " recovered=", told.flag1());
        // Without a widget for the cat, nothing is started. The flag tells the widget whether the
        // cat has recovered.
        if (auto* cat = HomeNotifications::findWidget<HomeCatWidget>(world, told.arg1(), "therapy target"))
            (cat->*start)(told.flag1());
    };
}

static void applyCatBorn(const ItemNotify& told, World& world) {
    HomeNotifications::debug("cat born: cat=", told.arg1());
    if (auto* cat = HomeNotifications::findWidget<HomeCatWidget>(world, told.arg1(), "born cat")) {
        cat->startBornEffect();
        world.view().homeField().follow(cat->position());
    }
}

// The server's update that starts the merge also removes both cats. So a phantom stands in for each of them until its
// turn to fly comes. The garden follows the flight.
static std::shared_ptr<ICommand> mergeFlight(const HomeCatWidget& cat, const IFieldWidget& merger,
                                             const Archive& config, World& world) {
    Juggler& juggler = world.juggler();
    const auto phantom = cat.createWaitingEffect(config.getString("phantomAnimation"));
    // The phantom starts at once, not as part of the returned command, so it is there during the
    // pauses before the flight. Only the first step of that command stops it, so a caller must run
    // what it gets.
    juggler.start(phantom);
    return std::make_shared<CmdSequential>(
        Commands{std::make_shared<CmdCustom>([phantom] { phantom->stop(); }),
                 cat.createCmdPlayEffect(config.getString("takeoffAnimation"), cat),
                 std::make_shared<CmdCustom>(
                     [&world, goal = merger.position()] { world.view().homeField().follow(goal); }, "follow the cat"),
                 cat.createCmdPlayEffect(config.getString("landingAnimation"), merger)});
}

static void applyMergeStarted(const ItemNotify& told, World& world) {
    HomeNotifications::debug("merge started: merger=", told.arg1(), " cat1=", told.arg2(), " cat2=", told.arg3());
    const HomeField& field = world.view().homeField();
    const auto* merger = field.findWidget<ConstructionWidget>(told.arg1());
    const auto* first = field.findWidget<HomeCatWidget>(told.arg2());
    const auto* second = field.findWidget<HomeCatWidget>(told.arg3());
    // All three widgets are checked before a phantom is started, so a failed search leaves nothing
    // behind on the screen. The warning shows which one was absent, for example "merger=null".
    if (!merger || !first || !second) {
        const auto name = [](const IFieldWidget* widget) { return widget ? widget->debug_className() : "null"; };
        return HomeNotifications::warning("merge widgets not found: merger=", name(merger), " cat1=", name(first),
                                          " cat2=", name(second));
    }

    const Archive config = ResPackManager::getHandler(GameOptions::MERGE_STARTED_EFFECT).asArchive();
    Juggler& juggler = world.juggler();
    const auto pause = [&](std::string_view key) {
        return std::make_shared<CmdPause>(juggler, config.getInteger(key));
    };
    // Both flights are built here, before any pause has passed, so both phantoms appear together.
    // Only the second flight waits for the delay. With a startPause of 500 and a delay of 300, the
    // first cat would take off at 500 and the second at 800, while its phantom waits on.
    const auto flights = std::make_shared<CmdParallel>(Commands{
        mergeFlight(*first, *merger, config, world),
        std::make_shared<CmdSequential>(Commands{pause("delay"), mergeFlight(*second, *merger, config, world)})});
    juggler.start(std::make_shared<ScriptPlayer>(Commands{pause("startPause"), flights}, "MergeStarted"));
}

// Connects item classes with their agents and notifications with their reactions. Each medicine
// class is tied to its state only here, as is each therapy to its animation, so the injury and
// coma lines must not be mixed up.
void addHomeCats(LocationTable& table) {
    table.agent(HomeItemClass::cat, CAT_AGENT);
    table.agent(HomeItemClass::injuryMedicine, medicineAgent(HomeCatState::Injured));
    table.agent(HomeItemClass::comaMedicine, medicineAgent(HomeCatState::InComa));
    table.notification(HomeNotificationType::InjuryTherapy, therapy("injury", &HomeCatWidget::startInjuryTherapy));
    table.notification(HomeNotificationType::ComaTherapy, therapy("coma", &HomeCatWidget::startComaTherapy));
    table.notification(HomeNotificationType::CatBorn, applyCatBorn);
    table.notification(HomeNotificationType::MergeStarted, applyMergeStarted);
}

} // namespace quintfell
