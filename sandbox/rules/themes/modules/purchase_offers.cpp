// An offer begins when the player comes home, lasts for a while, and is followed by a pause. Players who have bought
// something before are offered bigger packs and packs like the last one in turn.

#include "protocol/upsell_bonus_type.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/modules/purchases.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>
#include <utility>

namespace quintfell::rules {

namespace {

constexpr Type OFFERS = Type::debug_purchaseOffers;

// An offer goes from due to upsell or frequency, then to resting, and back to due. A purchase from
// the upsell group leads to OFFER_TO_CLAIM from whatever state, and claiming leads to resting.
enum OfferState { OFFER_DUE = 1, OFFER_UPSELL, OFFER_FREQUENCY, OFFER_TO_CLAIM, OFFER_RESTING };

void restFromOffers(Turn& turn, Item& offers) {
    offers.state = OFFER_RESTING;
    turn.startTimer(offers, numbers("offers.rest").duration());
}

void activateOffer(Turn& turn, Item& offers, const Action& action) {
    // The action's arguments say which of the two kinds of offer can be shown. At least one of
    // them must be 1.
    const bool hasUpsell = action.arg1() == 1;
    const bool hasFrequency = action.arg2() == 1;
    require(offers.state == OFFER_DUE && turn.brings(Surprise::OFFERS) && (hasUpsell || hasFrequency));
    // If both kinds are possible, they alternate once the player has bought something: after an
    // upsell comes a frequency offer, then an upsell again. Before the first purchase, upsell
    // wins. If only one kind is possible, it is taken regardless of the last offer.
    const bool isFrequencyDue = offers.bit && offers.hidden["lastOffer"] != OFFER_FREQUENCY;
    offers.state = hasFrequency && (isFrequencyDue || !hasUpsell) ? OFFER_FREQUENCY : OFFER_UPSELL;
    offers.hidden["lastOffer"] = offers.state;
    turn.startTimer(offers, numbers("offers.duration").duration());
    turn.home.notify(HomeNotificationType::PurchaseOfferActivated);
}

// Runs when the timer ends. A pause makes the next offer due, and an offer that nobody took turns
// into a pause.
void endOfferOrRest(Turn& turn, Item& offers) {
    if (offers.state == OFFER_RESTING)
        offers.state = OFFER_DUE;
    else
        restFromOffers(turn, offers);
}

// Returns the kind of bonus for a pack with so many coins, which depends on the biggest purchase so far.
UpsellBonusType deservedBonus(std::int32_t coins, std::int32_t biggestPurchase) {
    // Needs at least one product in the upsell group, since the smallest and the biggest pack are
    // looked up below.
    std::vector<std::int32_t> packs;
    for (const Numbers& product : numbers("products").entries())
        if (product["group"].text() == "upsell")
            packs.push_back(product["content.coins.base"].integer());
    // A player who has bought less than the smallest pack, or nothing, counts as having reached
    // the smallest. So buying that one is no step up.
    const std::int32_t reached = std::max(biggestPurchase, std::ranges::min(packs));
    // Counts the packs above the old record, up to and including the new one. With packs of 100,
    // 200, 500 and 1000 and a record of 200, buying 1000 makes 2 steps, which still earns
    // OneTierAboveHighest. Without a record it makes 3.
    const auto steps = std::ranges::count_if(packs, [&](std::int32_t pack) { return pack > reached && pack <= coins; });
    if (steps > 0)
        return steps >= 3 ? UpsellBonusType::ThreeTiersAboveHighest : UpsellBonusType::OneTierAboveHighest;
    return coins == std::ranges::max(packs) ? UpsellBonusType::SameHighestTierTop : UpsellBonusType::SameHighestTier;
}

// Gives the player the bonus that was decided at the purchase. The kind that the client names is ignored.
void claimUpsellBonus(Turn& turn, Item& offers) {
    const std::int32_t coins = offers.hidden["coinsToClaimFor"];
    // The kind of bonus is also the row's place counted from 1, so the rows of offers.upsell must
    // stand in the order of UpsellBonusType.
    const Numbers bonus = numbers("offers.upsell").at(offers.hidden["bonusToClaim"] - 1);
    // Fractions of a coin are dropped: 15 percent of 250 gives 37.
    turn.give({{"coins", coins * bonus["percent"].integer() / 100}});
    // Here the number of each amount is a rate, one piece per so many coins, and a started portion
    // counts in full. At one per 500, 1001 coins give 3 pieces.
    for (const auto& [name, perCoins] : goodsOf(bonus["onePerCoins"]))
        turn.give({{name, (coins + perCoins - 1) / perCoins}});
    restFromOffers(turn, offers);
}

void describeUpsellBonuses(MsgConfig::SharedConfig& config) {
    for (const Numbers& row : numbers("offers.upsell").entries()) {
        MsgConfig::ProtoUpsellBonus& bonus = *config.add_upsell_bonuses();
        // The new row is already included in the size, so types count from 1, just as
        // claimUpsellBonus reads them.
        bonus.set_type(config.upsell_bonuses_size());
        bonus.set_bonus_coins_percent(row["percent"].integer());
        for (const Amount& rate : goodsOf(row["onePerCoins"])) {
            MsgConfig::ProtoUpsellBonusItem& item = *bonus.add_items();
            item.set_packed_type(rate.packedType());
            item.set_one_per_coins_num(rate.num);
        }
    }
}

} // namespace

void noteForOffers(Turn& turn, const Numbers& product) {
    Item& offers = turn.home.the(OFFERS);
    // An unclaimed bonus is paid out first, because another upsell purchase would overwrite the
    // numbers it is calculated from.
    if (offers.state == OFFER_TO_CLAIM)
        claimUpsellBonus(turn, offers);
    const std::int32_t coins = product["content.coins.base"].integer();
    const std::string group = product["group"].text();
    if (group == "upsell") {
        offers.state = OFFER_TO_CLAIM;
        // Without a timer, the bonus waits until it is claimed or the next purchase pays it out.
        // Otherwise endOfferOrRest would end the state with the bonus ungiven.
        offers.timer.reset();
        offers.hidden["coinsToClaimFor"] = coins;
        // Must come before num1 is raised below, or this purchase would be compared with itself
        // and never count as a step up.
        offers.hidden["bonusToClaim"] = static_cast<std::int32_t>(deservedBonus(coins, offers.num1));
    } else if (group == "frequency") {
        turn.give({{"coins", coins * numbers("offers.frequencyPercent").integer() / 100}});
        restFromOffers(turn, offers);
    } else if (offers.state == OFFER_UPSELL || offers.state == OFFER_FREQUENCY) {
        restFromOffers(turn, offers);
    }
    // num1 is the biggest purchase, num2 the last one, and the bit tells activateOffer that there
    // has been one.
    offers.num1 = std::max(offers.num1, coins);
    offers.num2 = coins;
    offers.bit = true;
}

void addPurchaseOffers(RuleBook& book) {
    book.describe(OFFERS, HomeItemClass::purchaseOffers)
        .flag("active", {OFFER_UPSELL, OFFER_FREQUENCY})
        .flag("claim", {OFFER_TO_CLAIM})
        .resource("ui", "window_offer", OFFER_UPSELL)
        .resource("ui", "window_offer_frequency", OFFER_FREQUENCY);
    describeUpsellBonuses(book.config);
    book.moveIn.emplace_back("offers", [](Turn& turn) { turn.home.add(OFFERS); });
    book.refresh.emplace_back([](Turn& turn) {
        turn.home.the(OFFERS).nums["frequencyBonusCoinsPercent"] = numbers("offers.frequencyPercent").integer();
    });
    book.timers[OFFERS] = endOfferOrRest;
    book.actions[{OFFERS, ActionChoice::Activate}] = activateOffer;
    book.actions[{OFFERS, ActionChoice::MarkRead}] = [](Turn&, Item&, const Action&) {};
    book.actions[{OFFERS, ActionChoice::Collect}] = [](Turn& turn, Item& offers, const Action&) {
        require(offers.state == OFFER_TO_CLAIM);
        claimUpsellBonus(turn, offers);
    };
}

} // namespace quintfell::rules
