// The goods that a player begins with, how all goods look, and the counters of fish, coins and stars.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

// The counter only mirrors what the player holds: each refresh overwrites num1, so goods must be
// changed through the turn and not here. The functions keep their own copies of name and type,
// since the book calls them after this one has returned.
static void addCounter(RuleBook& book, const std::string& name, Type type, HomeItemClass itemClass) {
    book.describe(type, itemClass);
    book.moveIn.emplace_back(name, [type](Turn& turn) { turn.home.add(type); });
    book.refresh.emplace_back([name, type](Turn& turn) { turn.home.the(type).num1 = turn.player.held(name); });
}

void addPurse(RuleBook& book) {
    for (const Numbers& kind : numbers("goods").entries()) {
        // Goods marked as having no style are left out, so styleOfGoods isn't asked about them.
        if (kind.value()["hasStyle"] == Value(false))
            continue;
        MsgConfig::ProtoStyleMapEntry& entry = *book.config.add_style_map();
        entry.set_packed_type(packedTypeOf(kind.key()));
        entry.set_style(styleOfGoods(kind.key()));
    }
    book.moveIn.emplace_back("purse", [](Turn& turn) { turn.give(goodsOf(turn.beginnings()["goods"])); });
    addCounter(book, "fish", Type::debug_fish, HomeItemClass::fish);
    addCounter(book, "coins", Type::debug_coins, HomeItemClass::coins);
    addCounter(book, "stars", Type::debug_stars, HomeItemClass::stars);
}

} // namespace quintfell::rules
