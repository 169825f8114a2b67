// Describes the store's products, and credits purchases to the player.

#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "sandbox/rules/themes/modules/purchases.h"
#include "sandbox/web_service/web_methods.h"

#include <algorithm>

namespace quintfell {

// The stand-in for the store doesn't sign receipts: a receipt is the JSON text {id, productId}.
static Value readReceipt(const std::string& receipt) {
    try {
        return readJson(receipt);
    } catch (const DataError&) {
        throw WebMethods::Failure();
    }
}

Value WebMethods::describeProducts(std::uint64_t, const Value&) {
    Value::List products;
    for (const rules::Numbers& product : rules::numbers("products").entries()) {
        ValueMap described = product.value().map();
        described.set("id", product.key());
        described.set("price", ValueMap{{"value", product["price"].real()}, {"currency", "USD"}});
        products.emplace_back(described);
    }
    return ValueMap{{"locale", "en_US"}, {"products", products}};
}

// The goods and the transaction's id are saved together, so a purchase is neither lost nor credited twice.
Value WebMethods::handleReceipt(std::uint64_t playerId, const Value& parameters) {
    const Value receipt = readReceipt(parameters["receipt"].text());
    const std::string& id = receipt["id"].text();
    const std::string& productId = receipt["productId"].text();
    const rules::Numbers products = rules::numbers("products");
    require(!id.empty() && products.has(productId));

    const bool isKnown = std::ranges::any_of(m_game.players().all(),
                                             [&](const auto& entry) { return entry.second.receipts.contains(id); });
    if (!isKnown)
        m_game.play(playerId, [&](rules::Turn& turn) {
            turn.player.receipts[id] = productId;
            rules::creditPurchase(turn, products[productId]);
        });
    return ValueMap{{"transactionId", id}, {"alreadyProcessed", isKnown}};
}

} // namespace quintfell
