/*
 * Combines what the server and the store each know about one pack. The agent and the product
 * arrive separately and in either order, and each arrival signals a change so that listeners can
 * ask isReady again. A purchase goes out through the payments, and its outcome comes back as an
 * event that marks the agent.
 */
#include "game/modules/starter_pack_manager.h"

#include "environment/shop/payments.h"
#include "protocol/MsgConfig.pb.h"

namespace quintfell {

// Both callbacks capture this. The subscriptions are the last members, so they are made after the
// fields that the callbacks use.
StarterPackManager::StarterPackManager(Payments& payments)
    : m_payments(payments),
      m_productsObserver(payments.productsChanged().addObserver([this] { onProductsChange(); })),
      m_paymentListener(
          EventsQueue::instance().subscribe<EvPaymentFinished>([this](auto& payment) { onPaymentFinish(payment); })) {}

void StarterPackManager::start(bool isIntroActive) {
    m_isFirstSession = isIntroActive;
    m_changed.dispatch();
}

void StarterPackManager::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    m_reward = ItemUnit::fromProtoVec(config.starter_pack(), styles);
}

void StarterPackManager::updateAgent(StarterPack& pack) {
    m_agent.updateObject(pack);
    m_changed.dispatch();
}

void StarterPackManager::removeAgent(StarterPack& pack) {
    m_agent.removeObject(pack);
    m_changed.dispatch();
}

void StarterPackManager::purchase() {
    if (!m_guard.check())
        return;
    if (!isReady())
        return Logger::warning("[StarterPackManager][purchase] not ready");
    m_payments.buy(m_productOrNull);
}

void StarterPackManager::onProductsChange() {
    m_productOrNull = m_payments.findFirstProductInGroup(PaymentProduct::GROUP_STARTER);
    m_changed.dispatch();
}

void StarterPackManager::onPaymentFinish(const EvPaymentFinished& payment) const {
    // The agent may have gone while the payment ran.
    if (payment.success && payment.product->group == PaymentProduct::GROUP_STARTER && hasAgent())
        m_agent.objectOrNull()->markPurchase();
}

} // namespace quintfell
