// The player gets a present of fish for new levels. Its window opens at once, so the present waits for a moment when
// the player is surely at home and not in a fight: when the player collects the next reward there. That reward first
// flies to its counter, which the window would hide. The timer of the player's level waits for this.

#include "sandbox/rules/themes/modules/bonus_boxes.h"

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

constexpr Type BONUS_BOX = Type::debug_facebookLinkBonus;
constexpr std::int32_t JUST_SO = 1;
constexpr std::int32_t FOR_LINKING = 2;
constexpr std::int32_t FOR_INVITING = 3;
constexpr std::int32_t FOR_A_LEVEL = 4;

constexpr std::int64_t FLIGHT_OF_A_REWARD = 1500;

void addBox(Turn& turn, std::int32_t reason, const Amount& content) {
    Item& box = turn.home.add(BONUS_BOX);
    box.state = reason;
    box.num1 = content.packedType();
    box.num2 = content.num;
}

void putBonusBox(Turn& turn, std::int32_t fish) {
    addBox(turn, JUST_SO, {"fish", fish});
}

std::int32_t& levelOfLastPresent(Turn& turn) {
    return turn.home.the(Type::debug_playerLevel).hidden["lastPresent"];
}

void presentNewLevels(Turn& turn, Item&) {
    if (!turn.brings(Surprise::BONUS_BOXES) || turn.player.raid)
        return;
    std::int32_t fish = 0;
    for (std::int32_t& level = levelOfLastPresent(turn); level < turn.player.level();)
        fish += ++level * numbers("bonusBoxes.fishPerLevel").integer();
    if (fish > 0)
        addBox(turn, FOR_A_LEVEL, {"fish", fish});
}

void presentAfterCollecting(RuleBook& book, Type type) {
    RuleBook::ActionRule& rule = book.actions.at({type, ActionChoice::Collect});
    rule = [collect = rule](Turn& turn, Item& item, const Action& action) {
        collect(turn, item, action);
        turn.startTimer(turn.home.the(Type::debug_playerLevel), FLIGHT_OF_A_REWARD);
    };
}

void claimBonusBox(Turn& turn, Item& box, const Action&) {
    turn.give({{nameOfGoods(box.num1).value(), box.num2}});
    turn.home.remove(box);
}

} // namespace

void thankForLinking(Turn& turn) {
    addBox(turn, FOR_LINKING, goodsOf(numbers("bonusBoxes.linkedAccount")).at(0));
}

void thankForInviting(Turn& turn) {
    addBox(turn, FOR_INVITING, {"fish", 0});
}

void addBonusBoxes(RuleBook& book) {
    book.describe(BONUS_BOX, HomeItemClass::bonusBox)
        .resource("ui", "window_bonus_box", JUST_SO)
        .resource("ui", "window_new_level", FOR_A_LEVEL)
        .resource("ui", "window_account_linked", FOR_LINKING)
        .resource("ui", "window_invited", FOR_INVITING);
    book.moveIn.emplace_back("bonusBoxes", [](Turn& turn) { levelOfLastPresent(turn) = turn.player.level(); });
    presentAfterCollecting(book, Type::debug_questCollectFish);
    presentAfterCollecting(book, Type::debug_dailyBonus);
    book.timers[Type::debug_playerLevel] = presentNewLevels;
    book.actions[{BONUS_BOX, ActionChoice::Collect}] = claimBonusBox;
    book.spawns[BONUS_BOX] = putBonusBox;
}

} // namespace quintfell::rules
