#pragma once

#include "core/events/pending_calls.h"
#include "environment/shop/payment_product.h"
#include "platform/services/store.h"

#include <functional>

namespace quintfell {

class MobileEnvironmentMethods;

// Deals with the store for the shop, one request at a time, and takes each receipt to the web service. A purchase
// leaves the store only when the service has said that it is credited, so none is lost; receipts are never logged or
// reported.
class MobilePaymentsProvider {
public:
    // The product ids of the purchases that were finished on the way.
    struct Transactions {
        std::vector<std::string> succeeded;
        std::vector<std::string> failed;
    };

    // There are no products when the store failed.
    using ProductsDone = std::function<void(const std::optional<std::vector<PaymentProduct>>&, const Transactions&)>;
    using PurchaseDone = std::function<void(bool canceled, const Transactions&)>;

    MobilePaymentsProvider(Store& store, const MobileEnvironmentMethods& methods)
        : m_store(store), m_methods(methods) {}

    // Gives the products the store's prices, and drops those that it doesn't know. The first answer of a run also
    // finishes the purchases that were left from an earlier one.
    void requestProducts(std::vector<PaymentProduct> products, ProductsDone done);
    void buyProduct(const std::string& productId, PurchaseDone done);

private:
    using TransactionsDone = std::function<void(const Transactions&)>;
    using ResultDone = std::function<void(std::string_view result)>;

    void onInformation(const std::vector<PaymentProduct>& products, const Store::Information& information,
                       const ProductsDone& done);
    void onPurchase(const std::string& productId, const Store::Purchase& purchase, const PurchaseDone& done);
    void finishTransactions(const Value::List& records, TransactionsDone done);
    void finishTransaction(const Value& record, ResultDone done);
    bool onReceiptHandled(const Value& record, const Value& response, std::string_view result);

    Store& m_store;
    const MobileEnvironmentMethods& m_methods;
    bool m_pendingTransactionsFinished = false;
    Subscription m_storeRequest;
    PendingCalls m_receipts;
};

} // namespace quintfell
