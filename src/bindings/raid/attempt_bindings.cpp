#include "bindings/cats/cat_request.h"
#include "bindings/query.h"
#include "bindings/raid/raid_bindings.h"
#include "core/text/concat.h"
#include "game/inventory.h"
#include "game/raid/attempt_info.h"
#include "game/raid/gameplay_calculator.h"
#include "game/raid/raid_globals.h"
#include "servermodel/raid/raid_targets.h"
#include "servermodel/raid/visitor_cat.h"
#include "world/cat/cat_resource_selector.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

namespace {

// A theft or an attack for which the player has chosen the target and the cat.
template <class Target>
struct ChosenAttempt {
    const Target& target;
    const VisitorCat& cat;
    SwitchDirection direction;
    double chance; // 0 to 1
};

using ChosenTheft = std::optional<ChosenAttempt<FishBox>>;
using ChosenAttack = std::optional<ChosenAttempt<HostCat>>;

TheftInfo& theftOf(const Query& q) {
    return q.world().raidGlobals().theft();
}

AttackInfo& attackOf(const Query& q) {
    return q.world().raidGlobals().attack();
}

template <class Target>
std::optional<ChosenAttempt<Target>> chosenAttempt(const Target* target, const VisitorCat* cat,
                                                   SwitchDirection direction, auto chancePercent, const Query& q) {
    if (!target || !cat)
        return std::nullopt;
    const double percent = chancePercent(*target, *cat, q.inventory(), q.gamec());
    return ChosenAttempt<Target>{*target, *cat, direction, std::clamp(percent / 100, 0.0, 1.0)};
}

ChosenTheft chosenTheft(const Query& q) {
    const TheftInfo& theft = theftOf(q);
    return chosenAttempt(theft.targetOrNull(), theft.thiefOrNull(), theft.lastThiefSwitchDir(),
                         GameplayCalculator::theftChancePercent, q);
}

ChosenAttack chosenAttack(const Query& q) {
    const AttackInfo& attack = attackOf(q);
    return chosenAttempt(attack.victimOrNull(), attack.killerOrNull(), attack.lastKillerSwitchDir(),
                         GameplayCalculator::killChancePercent, q);
}

void pushResourceOfSpecies(std::string_view species, Query& q) {
    q.push(CatResourceSelector(q.keys().getDesc("resource")).select(species));
}

void pushVisitorView(const VisitorCat& cat, SwitchDirection direction, Query& q) {
    q.push(catRequest(cat.speciesName(), cat.level(), cat.id(), direction));
}

// Returns where the needle stands on the dial of a chance: from 0 for a sure success to 1 for a hopeless attempt.
double invertedChance(double chance) {
    return 1 - std::pow(chance, 1.5);
}

// Pushes the variant for the first of the "chances" that the chance reaches.
void pushVariantByChance(double chance, Query& q) {
    const Value::List& chances = q.keys().getArray("chances");
    const auto reached = std::ranges::find_if(chances, [&](const Value& least) { return chance >= least.number(); });
    const int index = reached == chances.end() ? -1 : static_cast<int>(reached - chances.begin());
    q.pushVariant(index);
}

const LinkType<ChosenTheft, Query> UILinkTheft{
    .name = "link/theft",
    .logName = "UILinkTheft",
    .watch = [](Query& q) { q.watch(theftOf(q).targetChanged(), theftOf(q).thiefChanged(), q.inventory().changed()); },
    .subject = chosenTheft,
    .words{
        {"thiefLevel", [](auto& theft, Query& q) { q.push(theft.cat.level()); }},
        {"thiefHasSkill", [](auto& theft, Query& q) { q.vote(theft.cat.skillLevel(q.integer("skillIdx")) != 0); }},
        {"thiefSkillLevel", [](auto& theft, Query& q) { q.push(theft.cat.skillLevel(q.integer("skillIdx"))); }},
        {"resource", [](auto& theft, Query& q) { pushResourceOfSpecies(theft.cat.speciesName(), q); }},
        {"thiefView", [](auto& theft, Query& q) { pushVisitorView(theft.cat, theft.direction, q); }},
        {"theftChanceInverted", [](auto& theft, Query& q) { q.push(invertedChance(theft.chance)); }},
        {"variantByChance", [](auto& theft, Query& q) { pushVariantByChance(theft.chance, q); }},
    },
};

void watchAttack(Query& q) {
    q.watch(attackOf(q).victimChanged(), attackOf(q).killerChanged(), q.inventory().changed());
}

const LinkType<ChosenAttack, Query> UILinkAttack{
    .name = "link/attack",
    .logName = "UILinkAttack",
    .watch = watchAttack,
    .subject = chosenAttack,
    .words{
        {"killerLevel", [](auto& attack, Query& q) { q.push(attack.cat.level()); }},
        {"killerHasSkill", [](auto& attack, Query& q) { q.vote(attack.cat.skillLevel(q.integer("skillIdx")) != 0); }},
        {"killerSkillLevel", [](auto& attack, Query& q) { q.push(attack.cat.skillLevel(q.integer("skillIdx"))); }},
        {"fishForAttack", [](auto& attack, Query& q) { q.push(attack.target.fishForAttack(attack.cat)); }},
        {"killerResource", [](auto& attack, Query& q) { pushResourceOfSpecies(attack.cat.speciesName(), q); }},
        {"victimResource", [](auto& attack, Query& q) { pushResourceOfSpecies(attack.target.speciesName(), q); }},
        {"killerView", [](auto& attack, Query& q) { pushVisitorView(attack.cat, attack.direction, q); }},
        {"killChanceInverted", [](auto& attack, Query& q) { q.push(invertedChance(attack.chance)); }},
        {"variantByChance", [](auto& attack, Query& q) { pushVariantByChance(attack.chance, q); }},
    },
};

std::string reportOrNull(const TypedItem* item) {
    return item ? item->debug_report() : "null";
}

// Starts the theft with the chosen tools. They stay chosen if nothing was sent.
void startTheft(const Query& q) {
    FishBox* target = theftOf(q).targetOrNull();
    const VisitorCat* thief = theftOf(q).thiefOrNull();
    if (!target || !thief)
        q.warn(concat("something is missing: target=", reportOrNull(target), " thief=", reportOrNull(thief)));
    else if (theftOf(q).steal(*target, *thief, q.inventory().buildThiefToolIdsToActivate()))
        q.inventory().resetToolsToActivate();
}

void startAttack(const Query& q) {
    HostCat* victim = attackOf(q).victimOrNull();
    const VisitorCat* killer = attackOf(q).killerOrNull();
    if (!victim || !killer)
        q.warn(concat("something is missing: victim=", reportOrNull(victim), " killer=", reportOrNull(killer)));
    else if (attackOf(q).kill(*victim, *killer, q.inventory().buildKillerToolIdsToActivate()))
        q.inventory().resetToolsToActivate();
}

const ActionType<void, Query> TheftAction{
    .name = "action/theft",
    .logName = "TheftAction",
    .words{
        {"start", startTheft},
        {"selectNextThief", [](const Query& q) { theftOf(q).selectNextThief(); }},
        {"selectPrevThief", [](const Query& q) { theftOf(q).selectPrevThief(); }},
    },
};

const ActionType<void, Query> AttackAction{
    .name = "action/attack",
    .logName = "AttackAction",
    .words{
        {"start", startAttack},
        {"selectNextKiller", [](const Query& q) { attackOf(q).selectNextKiller(); }},
        {"selectPrevKiller", [](const Query& q) { attackOf(q).selectPrevKiller(); }},
    },
};

} // namespace

void registerAttemptBindings(TypeFactory& factory) {
    registerTables(factory, UILinkTheft, UILinkAttack, TheftAction, AttackAction);
}

} // namespace quintfell
