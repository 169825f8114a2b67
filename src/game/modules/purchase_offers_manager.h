#pragma once

#include "core/collection/quasi_singleton.h"
#include "game/game_services.h"
#include "game/modules/offer_lots.h"
#include "servermodel/modules/purchase_offers.h"

namespace quintfell {

class LocalData;
class Payments;
struct EvPaymentFinished;

// Offers coins with a bonus. When the player comes home and no daily reward is ready, the client proposes an offer, and
// the server decides. The bonus of an upsell lot is claimed after the purchase. Its type is stored on the device, in
// case the game ends before that.
class PurchaseOffersManager {
public:
    // The arguments must outlive the manager.
    PurchaseOffersManager(Payments& payments, LocalData& localData, IGameWindows& windows);

    void start() { claimUpsellBonusIfAny(); }
    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateAgent(PurchaseOffers& offers);
    void removeAgent(PurchaseOffers& offers);

    IObservable& changed() { return m_changed; }
    bool isPayingUser() const { return agent() && agent()->isPayingUser(); }
    bool isActive() const { return agent() && agent()->isActive() && !m_isMarkingPurchase; }
    std::optional<ItemTimer> timer() const { return isActive() ? std::optional(agent()->countdown()) : std::nullopt; }
    const std::vector<UpsellLot>& upsellLots() const { return m_upsellLots; }
    const std::vector<FrequencyLot>& frequencyLots() const { return m_frequencyLots; }

    void tryActivate() const;
    void handleActivatedNotification() const;
    void openWindow() const;
    void purchaseUpsellLot(const UpsellLot& lot);
    void purchaseFrequencyLot(const FrequencyLot& lot);

private:
    const PurchaseOffers* agent() const { return m_agent.objectOrNull(); }
    bool validateLots();
    bool claimUpsellBonusIfAny() const;
    void onProductsChange();
    void onPaymentFinish(const EvPaymentFinished& payment);

    Payments& m_payments;
    LocalData& m_localData;
    IGameWindows& m_windows;
    bool m_isMarkingPurchase = false; // true while a purchase was reported and the server hasn't answered
    bool m_isGoingToClaimUpsellBonus = false;
    QuasiSingleton<PurchaseOffers> m_agent{"PurchaseOffersManager.agent", false};
    OfferLots m_lots;
    std::vector<UpsellLot> m_upsellLots;
    std::vector<FrequencyLot> m_frequencyLots;
    Signal m_changed;
    ActionGuard m_guard;
    Subscription m_productsObserver;
    Subscription m_paymentListener;
};

} // namespace quintfell
