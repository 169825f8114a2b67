/*
 * Prices and sends the requests of the home's buildings that need more than a line in the header.
 */
#include "servermodel/home/constructions.h"

#include "core/text/concat.h"
#include "servermodel/config/gamec.h"
#include "servermodel/home/home_cat.h"

namespace quintfell {

std::int32_t AbstractConstruction::processBoostPriceCoins(const Gamec& gamec) const {
    // Only an upgrade's price is computed here, from the time left; for other processes the item
    // holds it.
    if (!isUpgrading())
        return item().num("coinsToSkipTimer");
    const auto process = timer();
    // Without a clock the time left is unknown, and the price is 0.
    if (!process || !process->timeContext)
        return 0;
    return gamec.constructionUpgradeBoostPrice(process->endTime - process->timeContext->currentTime());
}

TimerBoost AbstractConstruction::processBoost(const Gamec& gamec) {
    const auto self = share(*this);
    // The price is worked out anew at each call, so an upgrade's price follows its timer.
    return {.priceCoins = [self, &gamec] { return self->processBoostPriceCoins(gamec); },
            .boost = [self] { self->boostProcess(); }};
}

void Incubator::startMerge(const HomeCat& first, const HomeCat& second) {
    sendGuarded(action(ActionChoice::Default).withArg1(first.id()).withArg2(second.id()));
}

std::string Souls::debug_report() const {
    return concat(reportAs("Souls"), " num=", num());
}

} // namespace quintfell
