/*
 * Turns the sorted products and the size of an earlier purchase into lots with a bonus. Both kinds
 * of offer begin with an anchor, the product that indexByBaseNum finds for that purchase, and take
 * products at fixed distances from it. Upsell lots also need the bonuses that applySharedConfig
 * has stored by type, while frequency lots get their percentage from the caller.
 */
#include "game/modules/offer_lots.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/styles_lib.h"

#include <algorithm>

namespace quintfell {

// Returns the index of the product with the most coins that aren't more than `base`, or 0 if all have more. Of several
// equal products it returns the first.
static std::int32_t indexByBaseNum(std::int32_t base, OfferLots::Products products) {
    std::optional<std::int32_t> best;
    for (std::int32_t index = 0; index < std::ssize(products); ++index) {
        const std::int32_t coins = products[index]->coinsBaseNum();
        if (coins <= base && (!best || coins > products[*best]->coinsBaseNum()))
            best = index;
    }
    // Packs of 100, 500 and 1000 coins give 1 for a base of 700, and 0 for a base of 50. No
    // products also give 0, so callers must compare the index with the size.
    return best.value_or(0);
}

std::int32_t FrequencyLot::bonusCoins() const {
    // Multiplies as double, because the product can exceed 32 bits: 30,000,000 coins at 200
    // percent pass through 6,000,000,000 and give 60,000,000.
    return toInt32(static_cast<double>(bonusCoinsPercent) * baseCoins() / 100);
}

void OfferLots::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    m_upsellBonuses.clear();
    for (const auto& told : config.upsell_bonuses()) {
        UpsellBonus bonus{told.bonus_coins_percent()};
        for (const auto& item : told.items()) {
            if (const EarnableDesc* desc = styles.findDesc(item.packed_type()))
                bonus.onePerCoins.emplace_back(item.packed_type(), item.one_per_coins_num(), *desc);
            else
                Logger::warning(concat("[PurchaseOffersManager] desc not found for: ", item.packed_type()));
        }
        m_upsellBonuses[static_cast<UpsellBonusType>(told.type())] = std::move(bonus);
    }
}

std::vector<UpsellLot> OfferLots::upsell(Products products, std::int32_t biggestPurchase) const {
    using enum UpsellBonusType;
    const std::int32_t anchor = indexByBaseNum(biggestPurchase, products);
    std::vector<UpsellLot> lots;
    // The last product has a type of its own, since nothing lies above it. Of five products,
    // anchor 1 gives the indices 1, 2 and 4, and anchor 4 gives only 4, as SameHighestTierTop.
    pushUpsellLot(lots, products, anchor, anchor + 1 == std::ssize(products) ? SameHighestTierTop : SameHighestTier);
    pushUpsellLot(lots, products, anchor + 1, OneTierAboveHighest);
    pushUpsellLot(lots, products, anchor + 3, ThreeTiersAboveHighest);
    return lots;
}

void OfferLots::pushUpsellLot(std::vector<UpsellLot>& lots, Products products, std::int32_t index,
                              UpsellBonusType type) const {
    if (index >= std::ssize(products))
        return;
    const auto bonus = m_upsellBonuses.find(type);
    if (bonus == m_upsellBonuses.end())
        return Logger::warning(concat("[PurchaseOffersManager] upsell bonus not found: ", static_cast<int>(type)));
    UpsellLot lot{{products[index], index, bonus->second.bonusCoinsPercent}, type};
    const double coins = lot.baseCoins();
    // Rounds up, so that a part of a step earns a whole unit: 1000 coins at one per 300 give 1299
    // / 300 = 4.33, thus 4. A rate of 0 gives 0 units instead of a division by zero.
    for (const ItemUnit& rate : bonus->second.onePerCoins)
        lot.items.emplace_back(rate.packedType(), rate.num() ? toInt32((coins + rate.num() - 1) / rate.num()) : 0,
                               rate.desc());
    lots.push_back(std::move(lot));
}

std::vector<FrequencyLot> OfferLots::frequency(Products products, std::int32_t lastPurchase, std::int32_t percent) {
    const std::int32_t anchor = indexByBaseNum(lastPurchase, products);
    std::vector<FrequencyLot> lots;
    // Cut off at both ends of the list: of five products, anchor 0 gives 0 and 1, anchor 2 gives 1
    // to 3, and anchor 4 gives 3 and 4.
    for (std::int32_t index = std::max(anchor - 1, 0); index <= anchor + 1 && index < std::ssize(products); ++index)
        lots.push_back({products[index], index, percent});
    return lots;
}

} // namespace quintfell
