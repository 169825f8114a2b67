/*
 * Turns a paid product into goods, base and extra together. A starter product is given at once
 * only if shipStarterPack declines it, and noteForOffers hears of each purchase afterwards.
 */
#include "sandbox/rules/themes/modules/purchases.h"

namespace quintfell::rules {

Goods contentsOf(const Numbers& product) {
    Goods goods;
    for (const Numbers& content : product["content"].entries())
        goods.push_back({content.key(), content["base"].integer() + content.integerOr("extra", 0)});
    return goods;
}

void creditPurchase(Turn& turn, const Numbers& product) {
    if (product["group"].text() != "starter" || !shipStarterPack(turn))
        turn.give(contentsOf(product));
    noteForOffers(turn, product);
}

} // namespace quintfell::rules
