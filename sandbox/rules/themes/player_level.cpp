// Experience is given like any goods, and turns into levels here.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

constexpr std::int32_t HIGHEST_PLAYER_LEVEL = 999;

// Levels count from 1. Those beyond the end of the table need as much as its last row: with 50
// rows, level 70 reads row 50.
std::int32_t expNeededAt(std::int32_t level) {
    const Numbers needed = numbers("levels.expNeeded");
    return needed.at(std::min(level, needed.size()) - 1).integer();
}

void refreshPlayerLevel(Turn& turn) {
    Item& item = turn.home.the(Type::debug_playerLevel);
    // One gift of experience can be enough for several levels. If 100 and then 120 are needed, 250
    // raises the player by two and leaves 30. At the highest level, experience just piles up.
    while (item.num1 < HIGHEST_PLAYER_LEVEL && turn.player.held("exp") >= expNeededAt(item.num1)) {
        // The price is that of the old level, so it is paid before num1 goes up in the
        // notification below.
        turn.pay({{"exp", expNeededAt(item.num1)}});
        turn.give(goodsOf(numbers("levels.reward")));
        turn.home.notify(HomeNotificationType::PlayerLevelUp, {.arg1 = ++item.num1});
    }
    item.num2 = turn.player.held("exp");
    item.num3 = expNeededAt(item.num1);
}

} // namespace

void addPlayerLevel(RuleBook& book) {
    book.describe(Type::debug_playerLevel, HomeItemClass::playerLevel);
    book.moveIn.emplace_back("playerLevel", [](Turn& turn) {
        turn.home.add(Type::debug_playerLevel).num1 = turn.beginnings()["level"].integer();
    });
    book.refresh.emplace_back(refreshPlayerLevel);
    book.cheats[Type::debug_playerLevel] = [](Turn& turn, std::int32_t level) {
        turn.home.the(Type::debug_playerLevel).num1 = std::clamp(level, 1, HIGHEST_PLAYER_LEVEL);
        // Left-over experience could otherwise lift the player above the chosen level at the next
        // refresh.
        turn.set("exp", 0);
    };
}

} // namespace quintfell::rules
