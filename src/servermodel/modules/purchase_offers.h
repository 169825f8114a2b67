#pragma once

#include "protocol/upsell_bonus_type.h"
#include "servermodel/typed_item.h"

namespace quintfell {

// The player's purchases as the server knows them, and the current offer. The sizes of purchases are in base coins,
// which are those without any bonus.
class PurchaseOffers final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t biggestPurchaseBaseSize() const { return item().num1(); }
    std::int32_t lastPurchaseBaseSize() const { return item().num2(); }
    std::int32_t frequencyBonusCoinsPercent() const { return item().num("frequencyBonusCoinsPercent"); }
    bool isPayingUser() const { return item().bit(); }
    bool isActive() const { return item().descBool("active"); }
    bool hasUpsellBonusToClaim() const { return item().descBool("claim"); }
    std::string window() const { return item().descResource("ui"); }

    // An offer without an end time counts as finished.
    ItemTimer countdown() const;

    void tryActivate(bool hasUpsellLots, bool hasFrequencyLots) const;
    void claimUpsellBonus(UpsellBonusType type) const;
    void markPurchase() const { send(action(ActionChoice::MarkRead)); }

    std::string debug_report() const override;
};

} // namespace quintfell
