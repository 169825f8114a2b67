#pragma once

#include "core/collection/quasi_singleton.h"
#include "environment/shop/payment_product.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/modules/starter_pack.h"

namespace quintfell {

class Payments;
struct EvPaymentFinished;

// Connects the server's starter pack with the store's product for it.
class StarterPackManager {
public:
    // The payments must outlive the manager.
    explicit StarterPackManager(Payments& payments);

    // Call this when the game starts. The pack isn't offered in the session in which the player sees the intro.
    void start(bool isIntroActive);
    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateAgent(StarterPack& pack);
    void removeAgent(StarterPack& pack);

    IObservable& changed() { return m_changed; }
    bool hasAgent() const { return m_agent.objectOrNull() != nullptr; }
    bool isInPurchasing() const { return hasAgent() && m_agent.objectOrNull()->isInPurchasing(); }
    bool isReady() const { return hasAgent() && !isInPurchasing() && m_productOrNull && !m_isFirstSession; }
    std::string price() const { return m_productOrNull ? m_productOrNull->priceString : ""; }
    const ItemUnits& reward() const { return m_reward; }

    void purchase();

private:
    void onProductsChange();
    void onPaymentFinish(const EvPaymentFinished& payment) const;

    Payments& m_payments;
    PaymentProductPtr m_productOrNull;
    bool m_isFirstSession = false;
    QuasiSingleton<StarterPack> m_agent{"StarterPackManager.agent", false};
    ItemUnits m_reward;
    Signal m_changed;
    ActionGuard m_guard;
    Subscription m_productsObserver;
    Subscription m_paymentListener;
};

} // namespace quintfell
