// An attack wins no souls while the storage is full. Souls from elsewhere are all added, even beyond its limit.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/construction.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

static void refreshSoulStorage(Turn& turn) {
    Item& storage = turn.home.the(Type::debug_souls);
    storage.nums["max"] = Construction::thisLevel(storage)["max"].integer();
    storage.nums["maxNext"] = Construction::nextLevel(storage)["max"].integer();
    storage.num1 = turn.player.held("souls");
}

void addSoulStorage(RuleBook& book) {
    Construction::add(book, Type::debug_souls, HomeItemClass::souls);
    book.refresh.emplace_back(refreshSoulStorage);
}

} // namespace quintfell::rules
