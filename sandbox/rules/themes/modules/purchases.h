#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// Returns all goods of a product in numbers.yaml.
Goods contentsOf(const Numbers& product);

// Credits a product that the player has paid for. A starter pack is delivered a little later, and some bonuses wait to
// be claimed. Both are saved in this turn, so that nothing is lost if the client never reports back.
void creditPurchase(Turn& turn, const Numbers& product);

// Starts the delivery of the player's starter pack. Returns false if there is none for sale.
bool shipStarterPack(Turn& turn);

// Remembers the purchase for later offers. If the product was on offer, its bonus is given now, or kept until the
// player claims it.
void noteForOffers(Turn& turn, const Numbers& product);

} // namespace quintfell::rules
