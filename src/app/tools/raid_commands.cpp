/*
 * Builds the table of console words that drive raids by hand: starting and leaving one, stealing
 * and killing with named items, replaying attack steps on host cats, and showing a made-up result.
 * raidCommands() pairs each word with a lambda and leaves the argument checks to the helpers. The
 * steal and kill words share attemptByCommand(), which looks up both ids among the agents of the
 * raid before it hands the typed objects to the action. The helpers keep no state of their own
 * between commands.
 */
#include "app/tools/raid_commands.h"

#include "agents/item_agent.h"
#include "app/tools/command_arguments.h"
#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/scripts/commands.h"
#include "game/home/home_globals.h"
#include "game/raid/raid_globals.h"
#include "game/results/mission_result_data.h"
#include "game/results/mission_result_manager.h"
#include "protocol/item_id.h"
#include "protocol/item_type.h"
#include "servermodel/config/game_options.h"
#include "servermodel/home/home_cat.h"
#include "servermodel/raid/raid_targets.h"
#include "servermodel/server_model.h"
#include "servermodel/users/user_dispatcher.h"
#include "world/effects/flier_effect.h"
#include "world/raid/fish_box_widget.h"
#include "world/raid/host_cat_widget.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

namespace {

// dynamic_cast gives null both for a null agent and for an agent of another type, so callers need
// only one check.
template <class Typed>
Typed* typedItemOf(IAgent* agent) {
    auto* typed = dynamic_cast<ItemAgent<Typed>*>(agent);
    return typed ? &typed->typed() : nullptr;
}

// Null stands for two failures: no agent has the parsed id, or the agent with that id holds
// another type. The raid is used without a check, so callers must make sure first that there is
// one.
template <class Typed>
Typed* raidItemNamed(ServerModel& model, const std::string& prettyId) {
    const auto& agents = model.debug_raid().debug_agents();
    const auto found = agents.find(ItemId::parsePretty(prettyId));
    return found != agents.end() ? typedItemOf<Typed>(found->second.get()) : nullptr;
}

// The order of the fields matters, because the braces in the callers and the structured binding in
// madeUpUnits() rely on it. Kinds without pieces can be written as {type, num}, since piece has a
// default.
struct MadeUpAmount {
    HomeItemType type;
    std::int32_t num;
    std::int32_t piece = ItemType::NO_TYPE_SUB_INDEX;
};

ItemUnits madeUpUnits(World& world, std::initializer_list<MadeUpAmount> amounts) {
    ItemUnits units;
    for (const auto& [type, num, piece] : amounts)
        ItemUnit::tryAppend(units, ItemType::packType(static_cast<std::int32_t>(type), piece), num,
                            world.homeGlobals().stylesLib());
    return units;
}

void startRaidByCommand(World& world, CommandArguments args) {
    // With no argument or too many, the word stays empty, matches neither case and ends in the
    // usage message.
    const std::string whom = args.size() == 1 ? args.text(0) : "";
    // The seed is drawn anew for each command, so repeated bot raids can meet different bots. The
    // upper bound still fits in a signed 32-bit integer.
    LCRandom random(toUInt32(RandomUtils::numberRange(0, 1 << 30)));
    if (whom == "bot")
        world.homeGlobals().startBotRaid(UserDispatcher::rollBotId(random));
    else if (whom == "self")
        world.homeGlobals().startSelfRaid();
    else
        args.usage("bot|self");
}

// Calls attempt with references once both ids lead to objects of the right type. The target's type
// is a template argument, while the acting cat is a VisitorCat for both commands. className only
// serves the message about a wrong target.
template <class Target>
void attemptByCommand(ServerModel& model, CommandArguments args, std::string_view pattern, std::string_view className,
                      auto attempt) {
    if (args.size() != 2)
        return args.usage(pattern);
    // Has to come before the lookups, which read the agents of the raid.
    if (!model.hasRaid())
        return Logger::custom1("no active raid found");
    auto* target = raidItemNamed<Target>(model, args.text(0));
    const auto* cat = raidItemNamed<VisitorCat>(model, args.text(1));
    // The target is checked first, so if both ids are wrong, only the target is reported.
    if (!target)
        Logger::custom1(concat("target should be raid.", className));
    else if (!cat)
        Logger::custom1("thief should be raid.VisitorCat");
    else
        attempt(*target, *cat);
}

void playOnHostCats(World& world, CommandArguments args) {
    const std::string step = args.size() == 1 ? args.text(0) : "";
    // Refusing other words here means that the last branch in the loop can only stand for
    // attackSuccess.
    if (step != "attackStart" && step != "attackSuccess" && step != "attackFail")
        return args.usage("attackStart|attackSuccess|attackFail");
    RaidField& field = world.view().raidField();
    for (const Ref<HostCatWidget>& cat : field.widgetsOf<HostCatWidget>()) {
        if (!cat)
            continue;
        if (step == "attackStart") {
            cat->startAttack({});
        } else if (step == "attackFail") {
            cat->startAttackFail(0, false);
        } else {
            // Runs once for each cat: with three cats, the field gets 5 souls and 1 star three
            // times.
            field.addActionProfit(madeUpUnits(world, {{HomeItemType::debug_souls, 5}, {HomeItemType::debug_stars, 1}}));
            cat->startAttackSuccess(100);
        }
    }
}

void showRoom(World& world, CommandArguments args) {
    args.size() == 1 ? world.view().raidField().updateRoom(args.integer(0)) : args.usage("roomIdx");
}

void showMadeUpResult(World& world, ServerModel& model, CommandArguments args) {
    using enum HomeItemType;
    // The window id may be left out, so only extra arguments are refused.
    if (args.size() > 1)
        return args.usage("[windowId]", MessageLevel::INFO);
    std::vector<MissionCatResult> cats;
    // Agents that aren't a HomeCat are passed over. If there is none, the list stays empty and the
    // window is still shown.
    for (const auto& [id, agent] : model.debug_context().debug_agents())
        if (const auto* cat = typedItemOf<HomeCat>(agent.get()))
            cats.push_back(MissionCatResult::of(*cat, 0, 33, world.gamec()));
    // The third number in a row is the piece, so the collections use pieces 1, 2 and 3, while the
    // other kinds keep the default.
    world.missionResult().showWithWindowId({325, 928374, madeUpUnits(world, {{debug_fish, -199}, {debug_souls, 567}}),
                                            madeUpUnits(world, {{debug_stars, 5},
                                                                {debug_collectionTools, 1, 1},
                                                                {debug_collectionToxic, 1, 2},
                                                                {debug_collectionTailor, 1, 3}}),
                                            std::move(cats)},
                                           args.text(0, "window_boss_victory"));
}

void flyMadeUpKey(World& world) {
    FlierEffect::tryStart(GameOptions::KEY_FLIGHT_FISH_CONF, {100, 500}, std::make_shared<CmdSequential>(), world,
                          world.view().effectsNode());
}

} // namespace

std::vector<ConsoleWord> raidCommands(World& world, IWorldOwner& owner, ServerModel& model) {
    using Args = CommandArguments;
    const auto steal = [&world](FishBox& box, const VisitorCat& cat) {
        world.raidGlobals().theft().steal(box, cat, {});
    };
    const auto kill = [&world](HostCat& host, const VisitorCat& cat) {
        world.raidGlobals().attack().kill(host, cat, {});
    };
    // The lambdas run after this function has returned. Capturing world, owner and model by
    // reference works, because these are references to the caller's objects. steal and kill are
    // local variables, so their rows must capture them by copy.
    return {
        {"raid", [&](Args args) { startRaidByCommand(world, args); }},
        {"home", [&](Args) { owner.leaveRaid(RaidCloseReason::ByUI); }},
        {"steal", [&, steal](Args args) { attemptByCommand<FishBox>(model, args, "target thief", "FishBox", steal); }},
        {"kill", [&, kill](Args args) { attemptByCommand<HostCat>(model, args, "victim killer", "HostCat", kill); }},
        {"play", [&](Args args) { playOnHostCats(world, args); }},
        {"room", [&](Args args) { showRoom(world, args); }},
        {"results", [&](Args args) { showMadeUpResult(world, model, args); }},
        {"keyanim", [&](Args) { flyMadeUpKey(world); }},
    };
}

} // namespace quintfell
