// The souls that don't fit into the storage fly away.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/construction.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

static void refreshSoulStorage(Turn& turn) {
    Item& storage = turn.home.the(Type::debug_souls);
    storage.nums["max"] = Construction::thisLevel(storage)["max"].integer();
    storage.nums["maxNext"] = Construction::nextLevel(storage)["max"].integer();
    storage.num1 = std::min(turn.player.held("souls"), storage.nums["max"]);
    turn.set("souls", storage.num1);
}

void addSoulStorage(RuleBook& book) {
    Construction::add(book, Type::debug_souls, HomeItemClass::souls);
    book.refresh.emplace_back(refreshSoulStorage);
}

} // namespace quintfell::rules
