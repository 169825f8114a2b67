// Every home has one starter pack. After the payment, its delivery takes a few seconds.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/modules/purchases.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

constexpr Type STARTER_PACK = Type::debug_starterPack;

enum StarterPackState { PACK_FOR_SALE = 1, PACK_ON_ITS_WAY };

Goods starterPackContents() {
    return contentsOf(numbers("products")[numbers("starterPack.product").text()]);
}

void deliverStarterPack(Turn& turn, Item& pack) {
    turn.give(starterPackContents());
    turn.home.remove(pack);
}

} // namespace

bool shipStarterPack(Turn& turn) {
    const std::vector<Item*> packs = turn.home.all(STARTER_PACK);
    if (packs.empty() || packs[0]->state != PACK_FOR_SALE)
        return false;
    packs[0]->state = PACK_ON_ITS_WAY;
    turn.startTimer(*packs[0], numbers("starterPack.deliveryTime").duration());
    return true;
}

void addStarterPack(RuleBook& book) {
    book.describe(STARTER_PACK, HomeItemClass::starterPack)
        .resource("style", "conf_home_starter_pack")
        .flag("disabled", {PACK_ON_ITS_WAY});
    for (const Amount& amount : starterPackContents())
        amount.describe(*book.config.add_starter_pack());
    book.moveIn.emplace_back("starterPack", [](Turn& turn) { turn.home.add(STARTER_PACK); });
    book.timers[STARTER_PACK] = deliverStarterPack;

    // The client reports with this action that it has paid. That changes nothing: only the receipt counts.
    book.actions[{STARTER_PACK, ActionChoice::Default}] = [](Turn&, Item&, const Action&) {};
}

} // namespace quintfell::rules
