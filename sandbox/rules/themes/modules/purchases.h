#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// All that a product of numbers.yaml holds.
Goods contentsOf(const Numbers& product);

// The player has paid for the product. All that it brings is settled in this turn, so that nothing is lost when the
// client never reports back.
void creditPurchase(Turn& turn, const Numbers& product);

// Sends the player's starter pack on its way; false when none waits to be bought.
bool shipStarterPack(Turn& turn);

// Remembers the purchase for later offers, and sees to the bonus of one that was offered.
void noteForOffers(Turn& turn, const Numbers& product);

} // namespace quintfell::rules
