#pragma once

#include "environment/shop/payment_product.h"
#include "protocol/messages.h"
#include "protocol/upsell_bonus_type.h"
#include "servermodel/config/item_unit.h"

#include <map>
#include <span>

namespace quintfell {

// A product of the store with the bonus of an offer.
struct FrequencyLot {
    std::int32_t baseCoins() const { return product->coinsBaseNum(); }
    std::int32_t bonusCoins() const;

    PaymentProductPtr product;
    std::int32_t originalIdx = 0; // the index among the products of its group
    std::int32_t bonusCoinsPercent = 0;
};

struct UpsellLot : FrequencyLot {
    UpsellBonusType type{};
    ItemUnits items;
};

// Chooses the lots of an offer by the player's earlier purchases. Products must be sorted by price, the cheapest first.
class OfferLots {
public:
    using Products = std::span<const PaymentProductPtr>;

    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);

    // Returns the pack of the player's biggest purchase, and those one and three steps above it, as far as they exist.
    std::vector<UpsellLot> upsell(Products products, std::int32_t biggestPurchase) const;

    // Returns the pack of the last purchase and its neighbours.
    static std::vector<FrequencyLot> frequency(Products products, std::int32_t lastPurchase, std::int32_t percent);

private:
    struct UpsellBonus {
        std::int32_t bonusCoinsPercent = 0;
        ItemUnits onePerCoins; // each amount is the number of base coins for which one unit is given
    };

    void pushUpsellLot(std::vector<UpsellLot>& lots, Products products, std::int32_t index, UpsellBonusType type) const;

    std::map<UpsellBonusType, UpsellBonus> m_upsellBonuses;
};

} // namespace quintfell
