#pragma once

#include "core/events/pending_calls.h"
#include "environment/shop/payment_product.h"
#include "platform/services/store.h"

#include <functional>

namespace quintfell {

class MobileEnvironmentMethods;

// Sends the shop's requests to the store, one at a time, and each receipt to the web service. A purchase with a receipt
// is removed from the store only when the web service has confirmed that it is credited, so that none is lost. Receipts
// are never logged or reported.
class MobilePaymentsProvider {
public:
    // The product ids of all purchases that were finished during the request, also of earlier ones.
    struct Transactions {
        std::vector<std::string> succeeded;
        std::vector<std::string> failed;
    };

    // The products are missing if the store has failed.
    using ProductsDone = std::function<void(const std::optional<std::vector<PaymentProduct>>&, const Transactions&)>;
    using PurchaseDone = std::function<void(bool canceled, const Transactions&)>;

    MobilePaymentsProvider(Store& store, const MobileEnvironmentMethods& methods)
        : m_store(store), m_methods(methods) {}

    // Adds the store's prices to the products, and removes products that the store doesn't know. The first successful
    // request also finishes the purchases that are left from an earlier run of the program.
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
