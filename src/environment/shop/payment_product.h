#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// An amount of one kind of goods in a product.
struct PaymentProductContent {
    static constexpr std::string_view TYPE_COINS = "coins";

    std::string type;
    std::int32_t baseNum = 0;
    std::int32_t extraNum = 0; // an additional bonus
};

// A product that is sold for real money. The web service describes its content, and the store gives the price.
struct PaymentProduct {
    static constexpr std::string_view GROUP_COINS = "coins";
    static constexpr std::string_view GROUP_STARTER = "starter";
    static constexpr std::string_view GROUP_UPSELL = "upsell";
    static constexpr std::string_view GROUP_FREQUENCY = "frequency";

    // Reads {id, group, content: {TYPE: {base, extra}}, tags, price: {value, currency}}. Returns nothing if the id, the
    // group or a part of the price is missing, or if a type in the content is null.
    static std::optional<PaymentProduct> read(const Value& description);

    const PaymentProductContent* firstContentOrNull() const { return contentList.empty() ? nullptr : &contentList[0]; }
    std::int32_t coinsBaseNum() const;
    bool hasTag(std::string_view tag) const;

    // The order in the shop: by price, then by content, then by id.
    bool comesBefore(const PaymentProduct& other) const;

    std::string id;
    std::string group;
    std::vector<PaymentProductContent> contentList; // sorted by type
    std::vector<std::string> tags;
    double priceValue = 0;
    std::string priceCurrency;
    std::string priceString = "???"; // the price as the store writes it
};

// Shared, because a purchase or a window may need a product after the catalogue was replaced.
using PaymentProductPtr = std::shared_ptr<const PaymentProduct>;

} // namespace quintfell
