/*
 * Builds the lots of both offers from the store's products and the purchases known to the agent,
 * and follows a purchase from the tap to its bonus. The lots are built again when the agent or the
 * products change. A purchase goes to m_payments, comes back as EvPaymentFinished and is reported
 * with markPurchase. The next updateAgent ends the wait and claims the upsell bonus if there is
 * one.
 */
#include "game/modules/purchase_offers_manager.h"

#include "environment/settings/local_data.h"
#include "environment/shop/payments.h"

namespace quintfell {

PurchaseOffersManager::PurchaseOffersManager(Payments& payments, LocalData& localData, IGameWindows& windows)
    : m_payments(payments),
      m_localData(localData),
      m_windows(windows),
      m_productsObserver(payments.productsChanged().addObserver([this] { onProductsChange(); })),
      m_paymentListener(
          EventsQueue::instance().subscribe<EvPaymentFinished>([this](auto& payment) { onPaymentFinish(payment); })) {}

void PurchaseOffersManager::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    m_lots.applySharedConfig(config, styles);
}

void PurchaseOffersManager::updateAgent(PurchaseOffers& offers) {
    // Any update counts as the answer to markPurchase. The flag and the lots must be settled
    // before m_changed fires, because observers can read both through the getters.
    m_isMarkingPurchase = false;
    m_agent.updateObject(offers);
    validateLots();
    m_changed.dispatch();
    // The wish to claim survives updates that bring no bonus yet, and ends only when a claim has
    // been made.
    if (m_isGoingToClaimUpsellBonus && claimUpsellBonusIfAny())
        m_isGoingToClaimUpsellBonus = false;
}

void PurchaseOffersManager::removeAgent(PurchaseOffers& offers) {
    m_agent.removeObject(offers);
    // Has an effect only if m_agent still holds an agent after the removal.
    validateLots();
    m_changed.dispatch();
}

void PurchaseOffersManager::onProductsChange() {
    if (validateLots())
        m_changed.dispatch();
}

// Without an agent the lots stay as they are.
bool PurchaseOffersManager::validateLots() {
    if (!agent())
        return false;
    m_upsellLots =
        m_lots.upsell(m_payments.productsOf(PaymentProduct::GROUP_UPSELL), agent()->biggestPurchaseBaseSize());
    m_frequencyLots = OfferLots::frequency(m_payments.productsOf(PaymentProduct::GROUP_FREQUENCY),
                                           agent()->lastPurchaseBaseSize(), agent()->frequencyBonusCoinsPercent());
    return true;
}

void PurchaseOffersManager::tryActivate() const {
    if (!agent())
        return Logger::warning("[PurchaseOffersManager][tryActivate] agent not found");
    // Nothing is proposed without lots. The two arguments tell the agent which kinds of offer have
    // some.
    if (!m_upsellLots.empty() || !m_frequencyLots.empty())
        agent()->tryActivate(!m_upsellLots.empty(), !m_frequencyLots.empty());
}

void PurchaseOffersManager::handleActivatedNotification() const {
    if (!isActive())
        return Logger::warning("[PurchaseOffersManager][handleActivatedNotification] inactive");
    openWindow();
}

void PurchaseOffersManager::openWindow() const {
    if (!agent())
        return Logger::warning("[PurchaseOffersManager][openWindow] agent not found");
    const std::string window = agent()->window();
    if (window.empty())
        return Logger::warning("[PurchaseOffersManager][openWindow] window not found");
    m_windows.open(window);
}

void PurchaseOffersManager::purchaseUpsellLot(const UpsellLot& lot) {
    if (!m_guard.check())
        return;
    // Stored before the purchase begins, under the lot's base coins, because claimUpsellBonusIfAny
    // looks the type up by the base size of the last purchase. The type of a lot of 500 coins is
    // found again when lastPurchaseBaseSize() is 500.
    m_localData.setUpsellBonusType(lot.baseCoins(), static_cast<std::int32_t>(lot.type));
    m_payments.buy(lot.product);
}

void PurchaseOffersManager::purchaseFrequencyLot(const FrequencyLot& lot) {
    if (m_guard.check())
        m_payments.buy(lot.product);
}

void PurchaseOffersManager::onPaymentFinish(const EvPaymentFinished& payment) {
    if (!payment.success)
        return;
    // Comes before the check for an agent, so that a payment that ends without one still gets its
    // bonus claimed by a later updateAgent.
    if (payment.product->group == PaymentProduct::GROUP_UPSELL)
        m_isGoingToClaimUpsellBonus = true;
    if (!agent())
        return;
    agent()->markPurchase();
    m_isMarkingPurchase = true;
    m_changed.dispatch();
}

bool PurchaseOffersManager::claimUpsellBonusIfAny() const {
    if (!agent() || !agent()->hasUpsellBonusToClaim())
        return false;
    const std::int32_t base = agent()->lastPurchaseBaseSize();
    const auto type = static_cast<UpsellBonusType>(m_localData.getUpsellBonusType(base, 0));
    // An unknown type is only logged, and the claim is made all the same.
    if (type == UpsellBonusType::Unknown)
        Logger::warning(concat("[PurchaseOffersManager] upsell bonus to claim is unknown: ", base));
    agent()->claimUpsellBonus(type);
    return true;
}

} // namespace quintfell
