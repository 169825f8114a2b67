#pragma once

#include "core/events/pending_calls.h"
#include "platform/services/later_answer.h"
#include "platform/services/question.h"
#include "platform/store/local_storage.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace quintfell {

// The stand-in for the phone's store. It reads its prices from a file and asks the player, but no money is paid. Like a
// real store, it keeps the record of a purchase until the game removes it, also after a restart.
class Store {
public:
    static constexpr std::string_view USER_CANCELED = "RESULT_USER_CANCELED";

    struct Information {
        Value error; // null after success

        // The keys are product ids. The values are JSON texts: {productId, price, price_amount_micros,
        // price_currency_code}.
        std::map<std::string, std::string> products;
    };

    struct Purchase {
        Value error;
        Value::List records; // all records of the store
    };

    // For tests: simulated failures.
    struct Trouble {
        bool isUnsupported = false;
        Value informationError;
        std::vector<std::string> unaskedProducts; // products in the answer that weren't requested
        Value purchaseError;
        bool givesNoReceipt = false;
    };

    Store(IQuestionPanel& panel, const std::filesystem::path& priceFile, const std::filesystem::path& dataFolder);

    // Starts the store with the public key that verifies the answers of a phone's store. This one doesn't sign any.
    void start(std::string billingKey) { m_billingKey = std::move(billingKey); }
    const std::string& billingKey() const { return m_billingKey; }

    bool isSupported() const { return !trouble.isUnsupported; }

    // Requests information about products. Unknown products are missing in the answer.
    [[nodiscard]] Subscription requestProducts(std::vector<std::string> ids, LaterAnswer<Information>::Handler handler);
    [[nodiscard]] Subscription buy(const std::string& productId, LaterAnswer<Purchase>::Handler handler);

    // The records of all purchases that weren't removed yet, the oldest first: {id, productId, receipt}.
    const Value::List& records() const { return m_records; }
    void remove(const Value& productId, const Value& receipt);

    Trouble trouble;

private:
    void addRecord(const std::string& productId);
    void changeRecords(const std::function<void(Value::List&)>& edit);

    IQuestionPanel& m_panel;
    std::string m_billingKey;
    ValueMap m_prices; // the keys are product ids
    LocalStorage m_storage;
    Value::List m_records;
    PendingCalls m_questions;
};

} // namespace quintfell
