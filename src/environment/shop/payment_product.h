#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// One kind of goods in a product.
struct PaymentProductContent {
    static constexpr std::string_view TYPE_COINS = "coins";

    std::string type;
    std::int32_t baseNum = 0;
    std::int32_t extraNum = 0; // a bonus on top
};

// What can be bought for real money. The web service says what it holds, and the store what it costs.
struct PaymentProduct {
    static constexpr std::string_view GROUP_COINS = "coins";
    static constexpr std::string_view GROUP_STARTER = "starter";
    static constexpr std::string_view GROUP_UPSELL = "upsell";
    static constexpr std::string_view GROUP_FREQUENCY = "frequency";

    // From {id, group, content: {TYPE: {base, extra}}, tags, price: {value, currency}}; none when that is incomplete.
    static std::optional<PaymentProduct> read(const Value& description);

    const PaymentProductContent* firstContentOrNull() const { return contentList.empty() ? nullptr : &contentList[0]; }
    std::int32_t coinsBaseNum() const;
    bool hasTag(std::string_view tag) const;

    // The order of the shop: by price, then by what it holds, then by id.
    bool comesBefore(const PaymentProduct& other) const;

    std::string id;
    std::string group;
    std::vector<PaymentProductContent> contentList; // in the order of their types
    std::vector<std::string> tags;
    double priceValue = 0;
    std::string priceCurrency;
    std::string priceString = "???"; // as the store shows it
};

// A product outlives the catalogue that listed it for as long as a purchase or a window needs it.
using PaymentProductPtr = std::shared_ptr<const PaymentProduct>;

} // namespace quintfell
