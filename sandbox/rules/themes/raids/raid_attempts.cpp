// What the player does in a raid: thefts, attacks, and the step into the next room. Chances and prices are calculated
// from the items' factors in the same way as in the client, so the windows show the true values.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

// A theft or an attack: one cat of the player tries one target, with some tools.
struct Attempt {
    Turn& turn;
    Raid& raid;
    Item& target;
    Item& visitor;
    std::vector<Item*> tools;
    Numbers rules;

    Item& mission() const { return raid.place.the(MISSION); }
    std::int32_t worth() const {
        const Numbers rooms = numbers("raids.rooms");
        return rooms.at(std::min(mission().nums["roomIdx"], rooms.size() - 1))["worth"].integer();
    }
};

// Returns nothing if the cat may not act, or if a tool isn't held, is named twice, or is useless for this kind of
// attempt.
std::optional<Attempt> attemptOf(Turn& turn, Item& target, const Action& action, std::string_view kind,
                                 RaidItemClass uselessTools) {
    Raid& raid = *turn.player.raid;
    Item* visitor = raid.place.find(action.receiver(), VISITOR_CAT);
    if (!visitor || visitor->state != ACTIVE)
        return std::nullopt;
    std::vector<Item*> tools;
    for (const std::uint32_t id : action.args()) {
        const auto found = raid.place.items.find(static_cast<std::int32_t>(id));
        Item* tool = found != raid.place.items.end() ? &found->second : nullptr;
        if (!tool || !tool->hidden.contains("helps") || RaidItemClass{tool->hidden["helps"]} == uselessTools ||
            tool->num2 == 0 || std::ranges::count(tools, tool) > 0)
            return std::nullopt;
        tools.push_back(tool);
    }
    return Attempt{turn, raid, target, *visitor, std::move(tools), numbers("raids")[kind]};
}

// Lowers the cat's chances in further attempts.
void tire(Item& visitor) {
    for (const char* factor : {"theftChanceFactorPromille", "killChanceFactorPromille"})
        visitor.nums[factor] = visitor.nums[factor] * (100 - numbers("raids.tiredness").integer()) / 100;
}

// Returns whether the attempt succeeds. Uses the tools up, and tires the cat.
bool rollAttempt(const Attempt& attempt, const std::string& factor) {
    double percent = attempt.target.nums[factor] / 1000.0 * (attempt.visitor.nums[factor] / 1000.0);
    for (const Item* tool : attempt.tools) {
        percent *= 1 + tool->num1 * 0.01;
        attempt.turn.give({{nameOfGoods(static_cast<std::int32_t>(tool->type)).value(), -1}});
    }
    tire(attempt.visitor);
    if (attempt.turn.player.luck != Luck::DICE)
        return attempt.turn.player.luck == Luck::WINS;
    return attempt.turn.happens(
        std::clamp(percent, attempt.rules["chance.least"].real(), attempt.rules["chance.most"].real()));
}

// Adds the points and the experience for the attempt. Returns the points.
std::int32_t scoreAttempt(const Attempt& attempt, bool isWon) {
    const Numbers outcome = attempt.rules[isWon ? "won" : "lost"];
    const std::int32_t points = outcome["points"].integer() * attempt.worth();
    attempt.turn.points += points;
    attempt.raid.points += points;
    attempt.raid.exp += outcome["exp"].integer();
    attempt.visitor.hidden["exp"] += outcome["catExp"].integer();
    return points;
}

std::optional<Amount> findPiece(const Attempt& attempt) {
    std::int32_t found = 0;
    for (const auto& [name, num] : attempt.raid.extras)
        found += num;
    if (found >= numbers("raids.pieces.most").integer() || !attempt.turn.happens(numbers("raids.pieces.chance").real()))
        return std::nullopt;
    std::vector<Numbers> pieces = numbers("goods").entries();
    std::erase_if(pieces, [](const Numbers& kind) { return !kind.has("piece"); });
    return Amount{pieces.at(attempt.turn.dice(static_cast<std::int32_t>(pieces.size()))).key(), 1};
}

// Gives the player the prize, the target's key and perhaps a collection piece. The target's bit stays set, since the
// client shows a flying key only for a target that has it.
void takeSpoils(const Attempt& attempt, const Amount& prize) {
    Goods spoils{prize};
    attempt.raid.loot[prize.name] += prize.num;
    if (const std::optional<Amount> piece = findPiece(attempt)) {
        spoils.push_back(*piece);
        attempt.raid.extras[piece->name] += piece->num;
    }
    attempt.turn.give(spoils);
    attempt.turn.home.notify(HomeNotificationType::RaidActionProfit, {.args = pairsOf(spoils)});
    attempt.mission().nums["keysFound"] += attempt.target.bit ? 1 : 0;
    attempt.raid.hasWonInLastRoom |= attempt.mission().nums["keysRequired"] == 0;
}

void spendFish(const Attempt& attempt, std::int32_t fish) {
    attempt.turn.give({{"fish", -fish}});
    attempt.raid.loot["fish"] -= fish;
}

void stealFrom(const Attempt& theft) {
    const bool isWon = rollAttempt(theft, "theftChanceFactorPromille");
    if (isWon) {
        theft.target.state = SPENT;
        takeSpoils(theft, {"fish", theft.target.hidden["prize"] * theft.worth()});
    } else {
        const std::int32_t dropped =
            std::min(theft.rules["droppedFish"].integer() * theft.worth(), theft.turn.player.held("fish"));
        spendFish(theft, dropped);
        theft.turn.home.notify(HomeNotificationType::RaidActionPenalty, {.args = pairsOf({{"fish", dropped}})});
        ++theft.mission().num1;
    }
    theft.raid.place.notify(isWon ? RaidNotificationType::TheftSuccess : RaidNotificationType::TheftFail,
                            {theft.target.id, scoreAttempt(theft, isWon)});
}

// Injures the cat that has lost, unless its defense skill spares it. The last healthy cat never falls into a coma,
// since it usually takes coins to wake it.
void hurtLoser(const Attempt& attack) {
    if (attack.turn.player.luck == Luck::DICE && attack.turn.happens(attack.visitor.hidden["spared"]))
        return;
    attack.visitor.state = SPENT;
    Item* cat = attack.turn.home.find(attack.visitor.hidden["homeId"], Type::debug_cat);
    if (!cat)
        return;
    --attack.raid.loot["cat"];
    const bool isOutmatched =
        attack.target.num1 - attack.visitor.num1 >= attack.rules["injury.comaFromLevels"].integer();
    setHealth(attack.turn, *cat,
              isOutmatched && healthyCats(attack.turn).size() > 1 ? HomeCatState::InComa : HomeCatState::Injured);
}

void explainFirstDefeat(Turn& turn) {
    if (turn.brings(Surprise::HINTS) && turn.home.the(Type::debug_devGate).hidden["defeats"]++ == 0)
        turn.home.add(GUARD_WON);
}

// Lets the cat attack a host cat. A host cat that wins can't be attacked again, so it drops its key during the fight.
// Otherwise, the door to the next room could stay shut for good.
void attackHost(const Attempt& attack) {
    Item& host = attack.target;
    const std::string factor = "fishForAttackFactorPromille";
    const auto price =
        static_cast<std::int32_t>(std::max(1.0, 1.0 * host.nums[factor] * attack.visitor.nums[factor] / 1000 / 1000));
    if (attack.turn.player.held("fish") < price)
        return attack.turn.home.notify(HomeNotificationType::NotEnoughFishForAttack, {.arg1 = host.id});
    spendFish(attack, price);

    const bool isWon = rollAttempt(attack, "killChanceFactorPromille");
    const bool dropsKey = !isWon && std::exchange(host.bit, false);
    host.num2 = static_cast<std::int32_t>(isWon ? HostCatState::Killed : HostCatState::Survived);
    if (isWon) {
        const Item& storage = attack.turn.home.the(Type::debug_souls);
        const bool isFull = attack.turn.player.held("souls") >= storage.nums.at("max");
        takeSpoils(attack, {"souls", isFull ? 0 : host.hidden["prize"] * attack.worth()});
    } else {
        hurtLoser(attack);
        explainFirstDefeat(attack.turn);
        attack.mission().nums["keysFound"] += dropsKey ? 1 : 0;
    }
    attack.raid.place.notify(isWon ? RaidNotificationType::AttackSuccess : RaidNotificationType::AttackFail,
                             {.arg1 = host.id, .arg2 = scoreAttempt(attack, isWon), .flag1 = dropsKey});
}

bool isDoorOpen(Item& mission) {
    return mission.nums["keysRequired"] > 0 && mission.nums["keysFound"] >= mission.nums["keysRequired"];
}

// Carries out an action of the player. An action that isn't allowed changes nothing, but the item is sent back all the
// same.
void actInRaid(Turn& turn, const Action& action) {
    require(turn.player.raid && turn.player.raid->id == action.who());
    Raid& raid = *turn.player.raid;
    const auto found = raid.place.items.find(static_cast<std::int32_t>(action.item()));
    require(found != raid.place.items.end());
    Item& item = found->second;
    raid.place.repeat(item.id);

    const auto is = [&](Type type, ActionChoice choice) {
        return item.type == type && static_cast<ActionChoice>(action.choice()) == choice;
    };
    if (is(FISH_BOX, ActionChoice::Steal) && item.state == ACTIVE) {
        if (const auto theft = attemptOf(turn, item, action, "theft", RaidItemClass::killerTool))
            stealFrom(*theft);
    } else if (is(HOST_CAT, ActionChoice::Kill) && HostCatState{item.num2} == HostCatState::Normal) {
        if (const auto attack = attemptOf(turn, item, action, "attack", RaidItemClass::thiefTool))
            attackHost(*attack);
    } else if (is(MISSION, ActionChoice::Activate) && isDoorOpen(item)) {
        enterRoom(raid, item.nums["roomIdx"] + 1);
    }
    tellRaid(turn);

    if (const Item& mission = raid.place.the(MISSION); mission.num1 >= mission.num2)
        closeRaid(turn, RaidCloseReason::Finished);
}

} // namespace

void addRaidAttempts(RuleBook& book) {
    book.config.set_theft_chance_min(numbers("raids.theft.chance.least").integer());
    book.config.set_theft_chance_max(numbers("raids.theft.chance.most").integer());
    book.config.set_kill_chance_min(numbers("raids.attack.chance.least").integer());
    book.config.set_kill_chance_max(numbers("raids.attack.chance.most").integer());
    book.onMessage<Action>(actInRaid);
    book.describe(GUARD_WON, HomeItemClass::hint).resource("style", "conf_hint_script_guard_won");
    book.actions[{GUARD_WON, ActionChoice::Default}] = [](Turn& turn, Item& hint, const Action&) {
        turn.home.remove(hint);
    };
}

} // namespace quintfell::rules
