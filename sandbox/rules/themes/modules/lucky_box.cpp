// A lucky box contains a random prize. A player without a box can wait for the next free one or buy one.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

// Only the first amount of luckyBox.price counts, so a price is a single kind of goods.
Amount luckyBoxPrice() {
    return goodsOf(numbers("luckyBox.price")).at(0);
}

// num1 is the number of free boxes at hand. The wait for the next one runs only while there are
// none, and a timer that is already running is left alone, since starting it at each refresh would
// put off the free box again and again.
void refreshLuckyBox(Turn& turn) {
    Item& box = turn.home.the(Type::debug_luckyBox);
    box.nums = {{"priceType", luckyBoxPrice().packedType()}, {"priceNum", luckyBoxPrice().num}};
    if (box.num1 > 0)
        box.timer.reset();
    else if (!box.timer)
        turn.startTimer(box, numbers("luckyBox.freeAfter").duration());
}

void drawLuckyPrize(Turn& turn) {
    std::vector<Numbers> lots;
    // Each prize is entered once per lot, so that one even throw of the dice weighs them. With
    // lots of 3 and 1, the first prize comes up in 3 of 4 draws.
    for (const Numbers& prize : numbers("luckyBox.prizes").entries())
        lots.insert(lots.end(), prize["lots"].integer(), prize["goods"]);
    const Goods prize = goodsOf(lots.at(turn.dice(static_cast<std::int32_t>(lots.size()))));
    turn.give(prize);
    turn.home.notify(HomeNotificationType::LuckyBoxOpened, {.args = pairsOf(prize)});
}

void openLuckyBox(Turn& turn, Item& box, const Action&) {
    require(box.num1 > 0);
    --box.num1;
    drawLuckyPrize(turn);
}

// Leaves num1 and the timer as they are, so buying a box neither uses up a free one nor delays it.
void buyAndOpenLuckyBox(Turn& turn, Item&, const Action&) {
    turn.pay({luckyBoxPrice()});
    drawLuckyPrize(turn);
}

// Lists each type of goods once, even if several prizes contain it.
void announceLuckyPrizes(MsgConfig::SharedConfig& config) {
    for (const Numbers& prize : numbers("luckyBox.prizes").entries())
        for (const Amount& amount : goodsOf(prize["goods"]))
            if (std::ranges::count(config.lucky_box_reward_type(), amount.packedType()) == 0)
                config.add_lucky_box_reward_type(amount.packedType());
}

void holdLuckyBoxes(Turn& turn, std::int32_t num) {
    turn.home.the(Type::debug_luckyBox).num1 = std::max(num, 0);
}

} // namespace

void addLuckyBox(RuleBook& book) {
    announceLuckyPrizes(book.config);
    book.describe(Type::debug_luckyBox, HomeItemClass::luckyBox);
    book.moveIn.emplace_back("luckyBox", [](Turn& turn) { turn.home.add(Type::debug_luckyBox).num1 = 1; });
    book.refresh.emplace_back(refreshLuckyBox);
    book.timers[Type::debug_luckyBox] = [](Turn&, Item& box) { ++box.num1; };
    book.actions[{Type::debug_luckyBox, ActionChoice::Activate}] = openLuckyBox;
    book.actions[{Type::debug_luckyBox, ActionChoice::BuyAndActivate}] = buyAndOpenLuckyBox;
    book.cheats[Type::debug_luckyBox] = holdLuckyBoxes;
}

} // namespace quintfell::rules
