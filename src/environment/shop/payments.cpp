#include "environment/shop/payments.h"

#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "environment/shop/mobile_payments_provider.h"
#include "environment/web/mobile_environment_methods.h"
#include "environment/web/reply_values.h"
#include "environment/web/report_type.h"
#include "environment/web/result_code.h"
#include "platform/loop/device_loop.h"

#include <algorithm>

namespace quintfell {

// Reads the products of a reply. An incomplete product is reported and left out. Returns nothing for an invalid reply
// and logs that.
static std::optional<std::vector<PaymentProduct>> readDescription(const Value& response, std::string_view result) {
    if (result != ResultCode::E_OK) {
        Logger::warning(concat("[Payments][startInfoUpdate] ", result));
        return std::nullopt;
    }
    const Value& descriptions = response["products"];
    if (textIn(response["locale"]).empty() || !descriptions.isList()) {
        Logger::warning(concat("[Payments][startInfoUpdate] required field missing: locale=",
                               response["locale"].toText(), " products=", descriptions.toText()));
        return std::nullopt;
    }
    std::vector<PaymentProduct> products;
    for (const Value& description : descriptions.list()) {
        if (auto product = PaymentProduct::read(description))
            products.push_back(std::move(*product));
        else
            WebReportLogHandler::sendReport(ReportType::PAYMENT_PRODUCT_PARSE_ERROR, writeJson(description));
    }
    return products;
}

Payments::Payments(Store& store, const MobileEnvironmentMethods& methods)
    : m_methods(methods), m_provider(std::make_unique<MobilePaymentsProvider>(store, methods)) {}

Payments::~Payments() = default;

PaymentProductPtr Payments::findProductById(std::string_view id) const {
    const auto found = m_byId.find(id);
    return found == m_byId.end() ? nullptr : found->second;
}

std::span<const PaymentProductPtr> Payments::productsOf(std::string_view group) const {
    const auto found = m_byGroup.find(group);
    return found == m_byGroup.end() ? std::span<const PaymentProductPtr>() : found->second;
}

PaymentProductPtr Payments::findFirstProductInGroup(std::string_view group) const {
    const auto products = productsOf(group);
    return products.empty() ? nullptr : products.front();
}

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
    m_retry.end();
    m_request.lock();
    action->perform(m_description, {}, std::bind_front(&Payments::onDescription, this, ++m_updateCounter));
}

void Payments::onDescription(int update, const Value& response, std::string_view result) {
    if (update < m_updateCounter) {
        Logger::warning(concat("[Payments][startInfoUpdate] ignored by update counter: num=", update,
                               " counter=", m_updateCounter));
        return release();
    }
    auto described = readDescription(response, result);
    if (!described) {
        if (m_byId.empty())
            m_retry = DeviceLoop::instance().callAfter(std::chrono::seconds(30), [this] { updateInfo(); });
        return release();
    }
    m_provider->requestProducts(std::move(*described), [this](const auto& products, const auto& transactions) {
        // Updates the catalogue first, because the events for earlier purchases contain its products.
        if (products)
            applyProducts(*products);
        else if (m_byId.empty()) // the store has failed, and each attempt sends a report
            m_retry = DeviceLoop::instance().callAfter(std::chrono::minutes(5), [this] { updateInfo(); });
        announce(transactions.succeeded, transactions.failed);
        if (!transactions.succeeded.empty())
            updateInfo();
        release();
    });
}

void Payments::applyProducts(const std::vector<PaymentProduct>& products) {
    m_byGroup.clear();
    m_byId.clear();
    for (const PaymentProduct& product : products) {
        const auto shared = std::make_shared<const PaymentProduct>(product);
        m_byGroup[product.group].push_back(shared);
        m_byId[product.id] = shared;
    }
    for (auto& [group, list] : m_byGroup)
        std::ranges::stable_sort(list, [](const auto& left, const auto& right) { return left->comesBefore(*right); });
    m_productsChanged.dispatch();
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
