/*
 * Gathers the rules of all themes and brings a turn up to date: first new moveIn rules, then due
 * timers from the earliest to the latest, then the refresh rules.
 */
#include "sandbox/rules/rule_book.h"

#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

static Item* firstDue(Location& location, std::int64_t now) {
    Item* first = nullptr;
    for (auto& [id, item] : location.items)
        if (item.timer && item.timer->end <= now && (!first || item.timer->end < first->timer->end))
            first = &item;
    return first;
}

RuleBook::RuleBook() {
    for (const auto addTheme : THEMES)
        addTheme(*this);
}

void RuleBook::finishTimer(Turn& turn, Item& item) const {
    // Cleared first, so that a timer started by the rule stays.
    item.timer.reset();
    if (const auto rule = timers.find(item.type); rule != timers.end())
        rule->second(turn, item);
}

void RuleBook::catchUp(Turn& turn) const {
    for (const auto& [theme, rule] : moveIn)
        if (turn.player.themes.emplace(theme, true).second)
            rule(turn);
    const std::int64_t now = turn.now;
    // The search starts afresh each time, because a rule may start a timer that is due before the
    // others.
    while (Item* item = firstDue(turn.home, now)) {
        turn.now = item->timer->end;
        finishTimer(turn, *item);
        refreshAll(turn);
    }
    turn.now = now;
    refreshAll(turn);
}

void RuleBook::refreshAll(Turn& turn) const {
    for (const Rule& rule : refresh)
        rule(turn);
}

} // namespace quintfell::rules
