/*
 * Shows the calendar of daily rewards and lets the player collect one. The link finds the reward
 * of the day given in "dayIdx" and pushes its properties, or compares that day with the current
 * one. Everything is read from the daily bonus manager, whose signal refreshes the link.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "core/text/concat.h"
#include "game/modules/daily_bonus_manager.h"

namespace quintfell {

namespace {

// The values are the indices of the variants for "selectByStatus".
enum DayStatus { DAY_PASSED, DAY_CURRENT, DAY_FUTURE };

// The index starts at 0, while the number shown to the player starts at 1.
int dayIndex(const Query& q) {
    return q.integer("dayIdx");
}

// With 2 as the current day, index 1 is DAY_PASSED, index 2 is DAY_CURRENT and index 5 is
// DAY_FUTURE.
DayStatus dayStatus(const Query& q) {
    const int current = q.world().dailyBonus().indexOfCurrentDay();
    if (dayIndex(q) == current)
        return DAY_CURRENT;
    return dayIndex(q) < current ? DAY_PASSED : DAY_FUTURE;
}

bool isLastDay(const Query& q) {
    return q.world().dailyBonus().isLastDay(dayIndex(q));
}

// Pushes the number of the day. The last one gets a "+", because it stands for all days that follow.
void pushDayNumber(Query& q) {
    // If index 6 is the last day it is shown as the text "7+", while index 2 gives the plain
    // number 3.
    if (isLastDay(q))
        q.push(concat(dayIndex(q) + 1, "+"));
    else
        q.push(dayIndex(q) + 1);
}

// The words on status and number ignore the reward, but they still receive it, so they too need a
// day that findDay knows.
const LinkType<const ItemUnit*, Query> UILinkDailyBonus{
    .name = "link/dailybonus",
    .logName = "UILinkDailyBonus",
    .watch = [](Query& q) { q.watch(q.world().dailyBonus().changed()); },
    .subject = [](const Query& q) { return q.world().dailyBonus().findDay(dayIndex(q)); },
    .words{
        {"rewardIcon80", [](auto& reward, Query& q) { q.push(reward.desc().icon80); }},
        {"rewardNum", [](auto& reward, Query& q) { q.push(reward.num()); }},
        {"rewardName", [](auto& reward, Query& q) { q.push(reward.desc().name); }},
        {"isDayPassed", [](auto&, Query& q) { q.vote(dayStatus(q) == DAY_PASSED); }},
        {"isDayCurrent", [](auto&, Query& q) { q.vote(dayStatus(q) == DAY_CURRENT); }},
        {"isFutureDay", [](auto&, Query& q) { q.vote(dayStatus(q) == DAY_FUTURE); }},
        {"isLastDay", [](auto&, Query& q) { q.vote(isLastDay(q)); }},
        {"dayNumber", [](auto&, Query& q) { pushDayNumber(q); }},
        {"selectByStatus", [](auto&, Query& q) { q.pushVariant(dayStatus(q)); }},
    },
};

// Takes no day: which reward is collected is up to the manager.
const ActionType<void, Query> UIActionDailyBonus{
    .name = "action/dailybonus",
    .logName = "UIActionDailyBonus",
    .words{
        {"collect", [](const Query& q) { q.world().dailyBonus().collect(); }},
    },
};

} // namespace

void registerDailyBonusBindings(TypeFactory& factory) {
    registerTables(factory, UILinkDailyBonus, UIActionDailyBonus);
}

} // namespace quintfell
