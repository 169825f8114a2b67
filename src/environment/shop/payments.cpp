#include "environment/shop/payments.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "environment/shop/mobile_payments_provider.h"
#include "environment/web/mobile_environment_methods.h"

namespace quintfell {

Payments::Payments(Store& store, const MobileEnvironmentMethods& methods)
    : m_methods(methods), m_provider(std::make_unique<MobilePaymentsProvider>(store, methods)) {}

Payments::~Payments() = default;

void Payments::updateInfo() {
    if (m_request.isFree())
        startInfoUpdate();
    else
        m_updateScheduled = true;
}

void Payments::startInfoUpdate() {
    const IEnvironmentAction* action = m_methods.find(MobileEnvironmentMethods::PaymentGetDescription);
    if (!action)
        return Logger::warning("[Payments][startInfoUpdate] action not found");
    m_request.lock();
    action->perform(m_description, {},
                    [this](const Value& response, std::string_view result) { onDescription(response, result); });
}

void Payments::onDescription(const Value& response, std::string_view result) {
    auto described = readDescription(response, result);
    if (!described)
        return release();
    m_provider->requestProducts(std::move(*described), [this](const auto& products, const auto& transactions) {
        // The catalogue comes first: purchases of an earlier run are announced with its products.
        if (products)
            applyProducts(*products);
        announce(transactions.succeeded, transactions.failed);
        if (!transactions.succeeded.empty())
            updateInfo();
        release();
    });
}

void Payments::buy(const PaymentProductPtr& product) {
    if (m_request.isLocked())
        return;
    m_request.lock();
    postEvent<EvPaymentInitiated>(product);
    m_provider->buyProduct(product->id, [this, product](bool canceled, const auto& transactions) {
        release();
        if (transactions.succeeded.empty() && !canceled)
            postEvent<EvPaymentFinished>(false, product);
        else
            announce(transactions.succeeded, transactions.failed);
        updateInfo();
    });
}

void Payments::announce(const std::vector<std::string>& succeeded, const std::vector<std::string>& failed) {
    if (!announceFirstKnown(succeeded, true))
        announceFirstKnown(failed, false);
}

bool Payments::announceFirstKnown(const std::vector<std::string>& productIds, bool success) {
    for (const std::string& id : productIds) {
        if (PaymentProductPtr product = findProductById(id)) {
            postEvent<EvPaymentFinished>(success, std::move(product));
            return true;
        }
        Logger::warning(concat("[Payments] unknown product transaction ", success ? "succeeded" : "failed", ": ", id));
    }
    return false;
}

void Payments::release() {
    m_request.unlock();
    if (std::exchange(m_updateScheduled, false))
        startInfoUpdate();
}

} // namespace quintfell
