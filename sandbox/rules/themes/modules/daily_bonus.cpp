// There is a reward for each day. After the last one in the list, that one is repeated every day. No day is ever
// missed.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

Amount rewardOfDay(std::int32_t day) {
    return goodsOf(numbers("dailyBonus.days").at(day)).at(0);
}

// While the item has no timer, the day's reward is due.
void refreshDailyBonus(Turn& turn) {
    Item& bonus = turn.home.the(Type::debug_dailyBonus);
    bonus.bit = !bonus.timer && turn.brings(Surprise::DAILY_BONUS);
}

void collectDailyBonus(Turn& turn, Item& bonus, const Action&) {
    require(!bonus.timer);
    turn.give({rewardOfDay(bonus.num1)});
    turn.startTimer(bonus, numbers("dailyBonus.dayLength").duration());
}

void beginNextDay(Turn&, Item& bonus) {
    bonus.num1 = std::min(bonus.num1 + 1, numbers("dailyBonus.days").size() - 1);
}

} // namespace

void addDailyBonus(RuleBook& book) {
    for (std::int32_t day = 0; day < numbers("dailyBonus.days").size(); ++day)
        rewardOfDay(day).describe(*book.config.add_daily_bonus());
    book.describe(Type::debug_dailyBonus, HomeItemClass::dailyBonus);
    book.moveIn.emplace_back("dailyBonus", [](Turn& turn) { turn.home.add(Type::debug_dailyBonus); });
    book.refresh.emplace_back(refreshDailyBonus);
    book.timers[Type::debug_dailyBonus] = beginNextDay;
    book.actions[{Type::debug_dailyBonus, ActionChoice::Collect}] = collectDailyBonus;
}

} // namespace quintfell::rules
