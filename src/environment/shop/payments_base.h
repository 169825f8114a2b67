#pragma once

#include "core/events/signal.h"
#include "environment/shop/payment_product.h"

#include <map>
#include <span>

namespace quintfell {

// The catalogue of the shop. It is empty until the first update, and each one replaces it as a whole.
class PaymentsBase {
public:
    PaymentProductPtr findProductById(std::string_view id) const;

    // The cheapest first. The list holds until the next update.
    std::span<const PaymentProductPtr> productsOf(std::string_view group) const;
    PaymentProductPtr findFirstProductInGroup(std::string_view group) const;

    IObservable& productsChanged() { return m_productsChanged; }

protected:
    // The products of the web service's description. One that is incomplete is reported and left out; a reply that is
    // of no use is logged and gives none.
    static std::optional<std::vector<PaymentProduct>> readDescription(const Value& response, std::string_view result);

    void applyProducts(const std::vector<PaymentProduct>& products);

private:
    std::map<std::string, std::vector<PaymentProductPtr>, std::less<>> m_byGroup;
    std::map<std::string, PaymentProductPtr, std::less<>> m_byId;
    SignalAsync m_productsChanged;
};

} // namespace quintfell
