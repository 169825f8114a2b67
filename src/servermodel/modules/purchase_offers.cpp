/*
 * Works out the offer's countdown and sends the player's steps as actions whose details travel in
 * arg1 and arg2.
 */
#include "servermodel/modules/purchase_offers.h"

#include "core/text/concat.h"

namespace quintfell {

// Without a timer, the end time and duration stay 0, and the clock is the item's context, which is
// empty once the location was destroyed.
ItemTimer PurchaseOffers::countdown() const {
    return timer().value_or(ItemTimer{.timeContext = item().context().get()});
}

void PurchaseOffers::tryActivate(bool hasUpsellLots, bool hasFrequencyLots) const {
    send(action(ActionChoice::Activate).withArg1(hasUpsellLots ? 1 : 0).withArg2(hasFrequencyLots ? 1 : 0));
}

// The enum's numeric value is sent, so renumbering UpsellBonusType would change the request.
void PurchaseOffers::claimUpsellBonus(UpsellBonusType type) const {
    send(action(ActionChoice::Collect).withArg1(static_cast<std::int32_t>(type)));
}

std::string PurchaseOffers::debug_report() const {
    return concat(reportAs("PurchaseOffersAgent"), " biggestPurchaseBaseSize=", biggestPurchaseBaseSize(),
                  " lastPurchaseBaseSize=", lastPurchaseBaseSize(),
                  " frequencyBonusCoinsPercent=", frequencyBonusCoinsPercent(), " isPayingUser=", isPayingUser());
}

} // namespace quintfell
