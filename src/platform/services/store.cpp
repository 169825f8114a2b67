#include "platform/services/store.h"

#include "core/logger/logger.h"
#include "core/serialization/json.h"
#include "core/serialization/read_file.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "platform/services/random_token.h"

#include <algorithm>

namespace quintfell {

static constexpr std::string_view STORE_RECORDS = "records";

static ValueMap readStorePrices(const std::filesystem::path& file) {
    ValueMap prices;
    try {
        const Value list = readJson(textOf(readFile(file)));
        for (const Value& price : list.list())
            prices.set(price["productId"].text(), price);
    } catch (const std::runtime_error& fault) {
        Logger::warning(concat("[Store] no prices in ", file.string(), ": ", fault.what()));
    }
    return prices;
}

Store::Store(IQuestionPanel& panel, const std::filesystem::path& priceFile, const std::filesystem::path& dataFolder)
    : m_panel(panel),
      m_prices(readStorePrices(priceFile)),
      m_storage("store", dataFolder),
      m_records(tryParseJSON(m_storage.getString(STORE_RECORDS, "[]")).list()) {}

Subscription Store::requestProducts(std::vector<std::string> ids, LaterAnswer<Information>::Handler handler) {
    Information information{.error = trouble.informationError};
    ids.insert(ids.end(), trouble.unaskedProducts.begin(), trouble.unaskedProducts.end());
    for (const std::string& id : ids)
        if (const Value* price = m_prices.find(id); price && information.error.isNone())
            information.products[id] = writeJson(*price);
    return LaterAnswer<Information>::give(std::move(information), std::move(handler));
}

Subscription Store::buy(const std::string& productId, LaterAnswer<Purchase>::Handler handler) {
    const Value* price = m_prices.find(productId);
    if (!price)
        return LaterAnswer<Purchase>::give({"RESULT_ITEM_UNAVAILABLE", m_records}, std::move(handler));
    if (!trouble.purchaseError.isNone())
        return LaterAnswer<Purchase>::give({trouble.purchaseError, m_records}, std::move(handler));

    const LaterAnswer<Purchase> answer;
    const Question question{
        concat("Buy this for ", (*price)["price"].toText(), "?\nThis store is make-believe: ", "no money is paid."),
        {"Buy", "Cancel"}};
    m_questions.next() = m_panel.ask(question, [this, productId, answer](std::size_t button) {
        const bool isBought = button == 0;
        if (isBought)
            addRecord(productId);
        answer.give({isBought ? Value() : USER_CANCELED, m_records});
    });
    return answer.to(std::move(handler));
}

void Store::addRecord(const std::string& productId) {
    ValueMap record{{"id", randomToken()}, {"productId", productId}};
    if (!trouble.givesNoReceipt)
        record.set("receipt", writeJson(ValueMap{{"id", randomToken()}, {"productId", productId}}));
    changeRecords([&](Value::List& records) { records.emplace_back(record); });
}

void Store::remove(const Value& productId, const Value& receipt) {
    changeRecords([&](Value::List& records) {
        const auto found = std::ranges::find_if(records, [&](const Value& record) {
            return record["productId"] == productId && record["receipt"] == receipt;
        });
        if (found != records.end())
            records.erase(found);
    });
}

// Changes the records in the file, because another running copy of the game may have bought something meanwhile.
void Store::changeRecords(const std::function<void(Value::List&)>& edit) {
    m_storage.change(STORE_RECORDS, [&](const Value& stored) {
        m_records = stored.isText() ? tryParseJSON(stored.text()).list() : Value::List();
        edit(m_records);
        return writeJson(m_records);
    });
}

} // namespace quintfell
