#include "environment/shop/payments_base.h"

#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/serialization/json.h"
#include "environment/web/reply_values.h"
#include "environment/web/report_type.h"
#include "environment/web/result_code.h"

#include <algorithm>

namespace quintfell {

PaymentProductPtr PaymentsBase::findProductById(std::string_view id) const {
    const auto found = m_byId.find(id);
    return found == m_byId.end() ? nullptr : found->second;
}

std::span<const PaymentProductPtr> PaymentsBase::productsOf(std::string_view group) const {
    const auto found = m_byGroup.find(group);
    return found == m_byGroup.end() ? std::span<const PaymentProductPtr>() : found->second;
}

PaymentProductPtr PaymentsBase::findFirstProductInGroup(std::string_view group) const {
    const auto products = productsOf(group);
    return products.empty() ? nullptr : products.front();
}

std::optional<std::vector<PaymentProduct>> PaymentsBase::readDescription(const Value& response,
                                                                         std::string_view result) {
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

void PaymentsBase::applyProducts(const std::vector<PaymentProduct>& products) {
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

} // namespace quintfell
