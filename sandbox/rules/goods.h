#pragma once

#include "protocol/messages.h"
#include "sandbox/rules/numbers.h"

#include <optional>

namespace quintfell::rules {

// So much of one kind of goods. The rules call the kinds by their names in numbers.yaml, messages by packed types.
struct Amount {
    std::string name;
    std::int32_t num = 0;

    std::int32_t packedType() const;
    void describe(MsgConfig::ProtoItemUnit& unit) const;
};

using Goods = std::vector<Amount>;

// From {name: amount, ...}, in the order of the names.
Goods goodsOf(const Numbers& amounts);

std::int32_t packedTypeOf(std::string_view name);
std::optional<std::string> nameOfGoods(std::int32_t packedType);
std::string styleOfGoods(std::string_view name);

// Packed types and amounts by turns, as notifications carry them.
std::vector<std::int32_t> pairsOf(const Goods& goods);

} // namespace quintfell::rules
