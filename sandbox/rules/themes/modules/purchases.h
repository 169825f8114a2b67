#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// Returns all goods of a product in numbers.yaml.
Goods contentsOf(const Numbers& product);

// Credits a product that the player has paid for. Everything is settled in this turn, so that nothing is lost if the
// client never reports back.
void creditPurchase(Turn& turn, const Numbers& product);

// Starts the delivery of the player's starter pack. Returns false if there is none for sale.
bool shipStarterPack(Turn& turn);

// Remembers the purchase for later offers. If the product was on offer, also settles its bonus.
void noteForOffers(Turn& turn, const Numbers& product);

} // namespace quintfell::rules
