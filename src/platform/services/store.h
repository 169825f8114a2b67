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

// The phone's store, on a desktop: it takes its prices from a file, asks the player, and no money is paid. Like a real
// one it keeps the record of a purchase, also from one run to the next, until the game removes it.
class Store {
public:
    static constexpr std::string_view USER_CANCELED = "RESULT_USER_CANCELED";

    struct Information {
        Value error; // none when all went well

        // JSON texts by product id: {productId, price, price_amount_micros, price_currency_code}.
        std::map<std::string, std::string> products;
    };

    struct Purchase {
        Value error;
        Value::List records; // all that the store keeps
    };

    // What a test makes go wrong.
    struct Trouble {
        bool isUnsupported = false;
        Value informationError;
        std::vector<std::string> unaskedProducts; // told of although nobody asked
        Value purchaseError;
        bool givesNoReceipt = false;
    };

    Store(IQuestionPanel& panel, const std::filesystem::path& priceFile, const std::filesystem::path& dataFolder);

    // With the public key by which the answers of a phone's store are checked. This one signs none.
    void start(std::string billingKey) { m_billingKey = std::move(billingKey); }
    const std::string& billingKey() const { return m_billingKey; }

    bool isSupported() const { return !trouble.isUnsupported; }

    // Products that the store doesn't know are left out.
    [[nodiscard]] Subscription requestProducts(std::vector<std::string> ids, LaterAnswer<Information>::Handler handler);
    [[nodiscard]] Subscription buy(const std::string& productId, LaterAnswer<Purchase>::Handler handler);

    // The purchases that were not removed yet, oldest first: {id, productId, receipt}.
    const Value::List& records() const { return m_records; }
    void remove(const Value& productId, const Value& receipt);

    Trouble trouble;

private:
    void addRecord(const std::string& productId);
    void changeRecords(const std::function<void(Value::List&)>& edit);

    IQuestionPanel& m_panel;
    std::string m_billingKey;
    ValueMap m_prices; // by product id
    LocalStorage m_storage;
    Value::List m_records;
    PendingCalls m_questions;
};

} // namespace quintfell
