/*
 * Runs product requests and purchases against the store, and turns the purchase records into lists
 * of succeeded and failed product ids. Both paths lead to finishTransactions(), which has the
 * receipts posted through the receipt action and calls back when the last record has its result.
 * Without a supported store, a made-up answer arrives after a delay and takes the same path.
 * m_storeRequest holds the handle of the latest store request, so a new request overwrites the
 * handle of the one before, while receipts go through m_receipts.
 */
#include "environment/shop/mobile_payments_provider.h"

#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/serialization/json.h"
#include "core/text/joined.h"
#include "environment/web/mobile_environment_methods.h"
#include "environment/web/reply_values.h"
#include "environment/web/report_type.h"
#include "environment/web/result_code.h"

#include <algorithm>

namespace quintfell {

namespace {

constexpr std::chrono::seconds SIMULATED_STORE_DELAY{2};
constexpr std::string_view TRANSACTION_REPORT = "won't parse Android receipt";

// Returns made-up information about the products, for devices without a store.
Store::Information simulatedInformation(const std::vector<std::string>& ids) {
    Store::Information information;
    // Raised before each use, so the products cost "$10.00", "$20.00" and so on. The texts have no
    // amount in micros and no currency, so mergeProductInfo() keeps those two values of the
    // product.
    int dollars = 0;
    for (const std::string& id : ids)
        information.products[id] = writeJson(ValueMap{{"productId", id}, {"price", concat("$", dollars += 10, ".00")}});
    return information;
}

std::vector<std::string> productIdsOf(const std::vector<PaymentProduct>& products) {
    std::vector<std::string> ids;
    ids.reserve(products.size());
    for (const PaymentProduct& product : products)
        ids.push_back(product.id);
    return ids;
}

PaymentProduct mergeProductInfo(PaymentProduct product, const Value& information) {
    // The store counts in millionths of the currency unit: 5000000 becomes 5. If the store gives
    // no number, the price that came with the product stays.
    if (const Value& micros = information["price_amount_micros"]; micros.isNumber())
        product.priceValue = micros.number() / 1'000'000;
    if (const Value& currency = information["price_currency_code"]; !currency.isNone())
        product.priceCurrency = currency.toText();
    // Unlike the amount and the currency, the displayed price has no fallback and is replaced in
    // every case.
    product.priceString = information["price"].toText();
    return product;
}

// Works in two passes: the first indexes the store's entries by product id, and the second walks
// through the requested products. The result therefore keeps the order of the request, whatever
// order the store answers in.
std::vector<PaymentProduct> pricedProducts(const std::vector<PaymentProduct>& products,
                                           const Store::Information& information) {
    ValueMap prices;
    for (const auto& [key, text] : information.products) {
        const Value price = tryParseJSON(text);
        const std::string id = textIn(price["productId"]);
        // An entry for a product that wasn't requested is reported and left out. An entry that
        // yields no value at all is skipped without a report.
        if (std::ranges::count(products, id, &PaymentProduct::id) > 0)
            prices.set(id, price);
        else if (!price.isNone())
            WebReportLogHandler::sendReport(ReportType::UNKNOWN_PAYMENT_PRODUCT, text);
    }
    std::vector<PaymentProduct> priced;
    for (const PaymentProduct& product : products)
        if (const Value* price = prices.find(product.id))
            priced.push_back(mergeProductInfo(product, *price));
    return priced;
}

void reportPaymentError(std::string_view message) {
    BackendUserLogHandler::sendReport(ReportType::PAYMENT_ERROR, message);
    WebReportLogHandler::sendReport(ReportType::PAYMENT_ERROR, message);
}

} // namespace

void MobilePaymentsProvider::requestProducts(std::vector<PaymentProduct> products, ProductsDone done) {
    // The ids must be taken here, because the products are moved into the callback below.
    const std::vector<std::string> ids = productIdsOf(products);
    const auto answer = [this, products = std::move(products), done = std::move(done)](
                            const Store::Information& information) { onInformation(products, information, done); };
    m_storeRequest = m_store.isSupported() ? m_store.requestProducts(ids, answer)
                                           : DeviceLoop::instance().callAfter(SIMULATED_STORE_DELAY, [answer, ids] {
                                                 answer(simulatedInformation(ids));
                                             });
}

void MobilePaymentsProvider::onInformation(const std::vector<PaymentProduct>& products,
                                           const Store::Information& information, const ProductsDone& done) {
    // The caller gets nullopt, which differs from an empty list of products. The flag below isn't
    // touched, so the next successful answer still finishes the purchases that were left over.
    if (!information.error.isNone()) {
        WebReportLogHandler::sendReport(
            ReportType::PAYMENT_PRODUCT_INFO_ERROR,
            concat("productInfoError:", writeJson(information.error), "@", joined(productIdsOf(products), ",")));
        return done(std::nullopt, {});
    }
    // exchange() returns the old flag, so this is true only for the first successful answer. The
    // flag is set before the receipts are posted, so that a second request in the meantime doesn't
    // post the same records again.
    const bool isFirst = !std::exchange(m_pendingTransactionsFinished, true);
    finishTransactions(isFirst ? m_store.records() : Value::List(),
                       [priced = pricedProducts(products, information), done](const Transactions& transactions) {
                           done(priced, transactions);
                       });
}

void MobilePaymentsProvider::buyProduct(const std::string& productId, PurchaseDone done) {
    // Checked before the store is asked, because without this action the receipt of a paid
    // purchase couldn't be posted.
    if (!m_methods.findReceiptAction()) {
        Logger::warning("[MobilePaymentsProvider][buy] receipt action not found");
        return done(false, {});
    }
    BackendUserLogHandler::sendReport(ReportType::PAYMENT_STARTED, productId);
    const auto answer = [this, productId, done = std::move(done)](const Store::Purchase& purchase) {
        onPurchase(productId, purchase, done);
    };
    m_storeRequest = m_store.isSupported()
                         ? m_store.buy(productId, answer)
                         : DeviceLoop::instance().callAfter(SIMULATED_STORE_DELAY, [answer] { answer({}); });
}

void MobilePaymentsProvider::onPurchase(const std::string& productId, const Store::Purchase& purchase,
                                        const PurchaseDone& done) {
    const bool canceled = purchase.error.text() == Store::USER_CANCELED;
    const std::string error = "purchaseError:" + writeJson(purchase.error);
    if (canceled)
        BackendUserLogHandler::sendReport(ReportType::PAYMENT_CANCELED, error);
    else if (!purchase.error.isNone() && purchase.records.empty())
        reportPaymentError(concat(error, "@", productId));
    // The records are finished even after an error or a cancellation, since they can belong to
    // earlier purchases.
    finishTransactions(purchase.records,
                       [canceled, done](const Transactions& transactions) { done(canceled, transactions); });
}

// Starts all records without waiting for one another. The callbacks share one Progress, which
// keeps the lists and the final callback alive until the last result has arrived.
void MobilePaymentsProvider::finishTransactions(const Value::List& records, TransactionsDone done) {
    // Without records no result would ever arrive to call done, so it is called here.
    if (records.empty())
        return done({});
    struct Progress {
        std::size_t open;
        TransactionsDone done;
        Transactions transactions;
    };
    // The count starts at the full number because finishTransaction() can call back at once, as it
    // does for a record without a receipt. If the loop counted up instead, the first such record
    // would bring the count back to 0 and end the whole request too early.
    const auto progress = std::make_shared<Progress>(Progress{records.size(), std::move(done)});
    for (const Value& record : records)
        finishTransaction(record, [progress, productId = textIn(record["productId"])](std::string_view result) {
            // A result of E_CANCEL goes into neither list but still counts down. Three records
            // with the results E_OK, E_CANCEL and E_ERROR give one succeeded and one failed id.
            if (result == ResultCode::E_OK)
                progress->transactions.succeeded.push_back(productId);
            else if (result != ResultCode::E_CANCEL)
                progress->transactions.failed.push_back(productId);
            if (--progress->open == 0)
                progress->done(progress->transactions);
        });
}

void MobilePaymentsProvider::finishTransaction(const Value& record, ResultDone done) {
    // The report has a fixed text in place of the record, because the record contains the receipt.
    BackendUserLogHandler::sendReport(ReportType::PAYMENT_TRANSACTION_FINISHED,
                                      record.isNone() ? "null transaction" : TRANSACTION_REPORT);
    const Value& receipt = record["receipt"];
    // Without a receipt there is nothing to post, so the record leaves the store at once.
    if (textIn(receipt).empty()) {
        m_store.remove(record["productId"], receipt);
        return done(ResultCode::E_CANCEL);
    }
    const EnvironmentActionRequest* action = m_methods.findReceiptAction();
    // The record stays in the store here, as it does after a failed post, so it isn't lost.
    if (!action) {
        Logger::warning("[MobilePaymentsProvider][finishTransaction] receipt action not found");
        reportPaymentError(concat(MobileEnvironmentMethods::PaymentHandleReceipt, " action not found"));
        return done(ResultCode::E_ERROR);
    }
    // The callback holds a copy of the record, because its ids and its receipt are needed after
    // the reply, when the caller's list may be gone.
    action->performPost(m_receipts.next(), ValueMap{{"receipt", receipt}},
                        [this, record, done = std::move(done)](const Value& response, std::string_view result) {
                            done(onReceiptHandled(record, response, result) ? ResultCode::E_OK : ResultCode::E_ERROR);
                        });
}

// Decides whether a purchase is settled: the result must be E_OK and the response must be a map.
// An E_OK with some other response counts as failed and leaves the record in the store.
bool MobilePaymentsProvider::onReceiptHandled(const Value& record, const Value& response, std::string_view result) {
    const bool success = response.isMap() && result == ResultCode::E_OK;
    if (success) {
        m_store.remove(record["productId"], record["receipt"]);
    } else {
        // Copies just the two ids, so that the receipt stays out of the report.
        const ValueMap transaction{{"id", record["id"]}, {"productId", record["productId"]}};
        WebReportLogHandler::sendReport(
            ReportType::PAYMENT_TRANSACTION_PROCESSED,
            writeJson(ValueMap{{"result", result}, {"response", response}, {"transaction", transaction}}));
    }
    // Reduces the response to a few fields for the user's log. If the response isn't a map, the
    // log gets an empty Value instead of this summary.
    const Value summary = ValueMap{{"transactionId", response["transactionId"]},
                                   {"alreadyProcessed", response["alreadyProcessed"].boolean()},
                                   {"result", result}};
    BackendUserLogHandler::sendReport(ReportType::PAYMENT_TRANSACTION_PROCESSED,
                                      writeJson(ValueMap{{"success", success},
                                                         {"response", response.isMap() ? summary : Value()},
                                                         {"transaction", TRANSACTION_REPORT}}));
    return success;
}

} // namespace quintfell
