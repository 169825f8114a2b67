/*
 * Reads a product from its description and provides the lookups and the sort order for it. read()
 * returns either a product with all required fields or nullopt, so the other methods can rely on
 * its id and price.
 */
#include "environment/shop/payment_product.h"

#include "environment/settings/locale.h"
#include "environment/web/reply_values.h"

#include <algorithm>

namespace quintfell {

std::optional<PaymentProduct> PaymentProduct::read(const Value& description) {
    const Value& price = description["price"];
    // Tags are not checked here, unlike the id, the group and the price.
    if (description["id"].isNone() || description["group"].isNone() || !price["value"].isNumber() ||
        price["currency"].isNone())
        return std::nullopt;
    PaymentProduct product{.id = description["id"].toText(),
                           .group = description["group"].toText(),
                           .tags = textsIn(description["tags"]),
                           .priceValue = price["value"].number(),
                           .priceCurrency = price["currency"].toText()};
    for (const auto& [type, amounts] : description["content"].map()) {
        // One content entry without amounts rejects the whole product, rather than offering it
        // with a part missing.
        if (amounts.isNone())
            return std::nullopt;
        product.contentList.push_back({type, integerIn(amounts["base"]), integerIn(amounts["extra"])});
    }
    return product;
}

std::int32_t PaymentProduct::coinsBaseNum() const {
    const auto coins = std::ranges::find(contentList, PaymentProductContent::TYPE_COINS, &PaymentProductContent::type);
    // If there are several entries for coins, the first one counts.
    return coins == contentList.end() ? 0 : coins->baseNum;
}

bool PaymentProduct::hasTag(std::string_view tag) const {
    return std::ranges::find(tags, tag) != tags.end();
}

bool PaymentProduct::comesBefore(const PaymentProduct& other) const {
    if (priceValue != other.priceValue)
        return priceValue < other.priceValue;
    // At equal prices the base amounts decide, entry by entry: {100} comes before {100, 5}, and
    // that before {200}. Types and extra amounts play no part.
    const auto byContent = std::lexicographical_compare_three_way(
        contentList.begin(), contentList.end(), other.contentList.begin(), other.contentList.end(),
        [](const auto& left, const auto& right) { return left.baseNum <=> right.baseNum; });
    return std::is_neq(byContent) ? std::is_lt(byContent) : Locale::compare(id, other.id) < 0;
}

} // namespace quintfell
