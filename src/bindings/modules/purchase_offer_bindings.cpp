/*
 * Presents the special purchase offers, which come as two kinds of lots: upsell lots, which can
 * contain items, and frequency lots. Each kind has a link that pushes the properties of a lot and
 * an action that buys it, and both find the lot by "index" in the list of the offers manager. The
 * words common to both kinds come from one template. A further link and action deal with the offer
 * as a whole, its timer and its window.
 */
#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "bindings/timer_request.h"
#include "core/text/concat.h"
#include "game/modules/offer_lots.h"
#include "game/modules/purchase_offers_manager.h"
#include "servermodel/config/descriptions.h"
#include "ui/state/ui_options.h"

namespace quintfell {

namespace {

PurchaseOffersManager& offersOf(const Query& q) {
    return q.world().purchaseOffers();
}

// All links here depend on this one signal, since the lots, the timer and the active state belong
// to the same manager.
void watchOffers(Query& q) {
    q.watch(offersOf(q).changed());
}

// Shared by the link and the purchase action, so an index means the same lot when it is shown and
// when it is bought.
const UpsellLot* upsellLotAt(const Query& q) {
    return entry(offersOf(q).upsellLots(), q.integer("index"));
}

// Separate from upsellLotAt because the lots have another type and a list of their own; the same
// index means different lots in the two.
const FrequencyLot* frequencyLotAt(const Query& q) {
    return entry(offersOf(q).frequencyLots(), q.integer("index"));
}

// Both purchase actions use this. The message holds the index only, so the kind of lot has to be
// told from the action that logs it.
void warnOfMissingOfferLot(const Query& q) {
    q.warn(concat("lot not found: ", q.integer("index")));
}

// Returns the words that all kinds of lots have, followed by the given ones.
template <class Lot>
std::vector<UIWord<const Lot*, Query>> offerLotWords(std::initializer_list<UIWord<const Lot*, Query>> more = {}) {
    // Written as a template because the two kinds of lots offer these members under the same
    // names. The picture and the text follow originalIdx, so they don't depend on the place of the
    // lot in the list of offers.
    std::vector<UIWord<const Lot*, Query>> words{
        {"baseCoins", [](const Lot& lot, Query& q) { q.push(lot.baseCoins()); }},
        {"hasBonusCoins", [](const Lot& lot, Query& q) { q.vote(lot.bonusCoins() != 0); }},
        {"bonusCoins", [](const Lot& lot, Query& q) { q.push(lot.bonusCoins()); }},
        {"bonusCoinsPercent", [](const Lot& lot, Query& q) { q.push(lot.bonusCoinsPercent); }},
        {"price", [](const Lot& lot, Query& q) { q.push(lot.product->priceString); }},
        {"image", [](const Lot& lot, Query& q) { q.push(UIOptions::paymentProductImage(lot.originalIdx)); }},
        {"text", [](const Lot& lot, Query& q) { q.push(UIOptions::paymentProductText(lot.originalIdx)); }},
    };
    // Adds the words of one kind of lot. By default there are none, as for frequency lots.
    words.insert(words.end(), more);
    return words;
}

// Only the first item of a lot is shown. A lot without items pushes nothing, which a window can
// find out with "hasItems".
template <auto text>
void pushOfFirstItem(const UpsellLot& lot, Query& q) {
    if (!lot.items.empty())
        q.push(lot.items.front().desc().*text);
}

// The number is read from the item unit, while pushOfFirstItem reads members of its description.
void pushFirstItemNum(const UpsellLot& lot, Query& q) {
    if (!lot.items.empty())
        q.push(lot.items.front().num());
}

// Adds words for the items to the common ones, because only this kind of lot is read for items
// here.
const LinkType<const UpsellLot*, Query> UILinkUpsellLot{
    .name = "link/upselllot",
    .logName = "UILinkUpsellLot",
    .watch = watchOffers,
    .subject = upsellLotAt,
    .words = offerLotWords<UpsellLot>({
        {"hasItems", [](auto& lot, Query& q) { q.vote(!lot.items.empty()); }},
        {"firstItemIcon40", pushOfFirstItem<&EarnableDesc::icon40>},
        {"firstItemIcon56", pushOfFirstItem<&EarnableDesc::icon56>},
        {"firstItemIcon80", pushOfFirstItem<&EarnableDesc::icon80>},
        {"firstItemName", pushOfFirstItem<&EarnableDesc::name>},
        {"firstItemNum", pushFirstItemNum},
    }),
};

const LinkType<const FrequencyLot*, Query> UILinkFrequencyLot{
    .name = "link/frequencylot",
    .logName = "UILinkFrequencyLot",
    .watch = watchOffers,
    .subject = frequencyLotAt,
    .words = offerLotWords<FrequencyLot>(),
};

// The words concern the offer as a whole and need no index. A query without a known word ends in a
// warning.
const LinkType<void, Query> UILinkPuchaseOffer{
    .name = "link/purchaseoffer",
    .logName = "UILinkPuchaseOffer",
    .watch = watchOffers,
    .words{
        {"timer", [](Query& q) { q.push(timerRequest(offersOf(q).timer())); }},
        {"isActive", [](Query& q) { q.vote(offersOf(q).isActive()); }},
    },
    .answer = [](Query& q) { q.warnUnknownOrAbsentWord(); },
};

// The word gets the lot by reference after the lookup has succeeded; a wrong index leads to the
// warning and no purchase is started.
const ActionType<const UpsellLot*, Query> UIActionUpsellLot{
    .name = "action/upselllot",
    .logName = "UIActionUpsellLot",
    .subject = upsellLotAt,
    .missing = warnOfMissingOfferLot,
    .words{
        {"purchase", [](auto& lot, const Query& q) { offersOf(q).purchaseUpsellLot(lot); }},
    },
};

// Differs from the upsell action in the type of the lot and in the manager's method for buying it.
const ActionType<const FrequencyLot*, Query> UIActionFrequencyLot{
    .name = "action/frequencylot",
    .logName = "UIActionFrequencyLot",
    .subject = frequencyLotAt,
    .missing = warnOfMissingOfferLot,
    .words{
        {"purchase", [](auto& lot, const Query& q) { offersOf(q).purchaseFrequencyLot(lot); }},
    },
};

// Opens the window without naming a lot, so it needs neither a subject nor an index.
const ActionType<void, Query> UIActionPurchaseOffer{
    .name = "action/purchaseoffer",
    .logName = "UIActionPurchaseOffer",
    .words{
        {"openWindow", [](const Query& q) { offersOf(q).openWindow(); }},
    },
};

} // namespace

// The links and actions for lots share names such as "upselllot", and the prefix "link/" or
// "action/" keeps them apart in the factory.
void registerPurchaseOfferBindings(TypeFactory& factory) {
    registerTables(factory, UILinkUpsellLot, UILinkFrequencyLot, UILinkPuchaseOffer, UIActionUpsellLot,
                   UIActionFrequencyLot, UIActionPurchaseOffer);
}

} // namespace quintfell
