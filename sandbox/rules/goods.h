#pragma once

#include "protocol/messages.h"
#include "sandbox/rules/numbers.h"

#include <optional>

namespace quintfell::rules {

// An amount of one kind of goods. The rules use the names in numbers.yaml for the kinds, messages use packed types.
struct Amount {
    std::string name;
    std::int32_t num = 0;

    std::int32_t packedType() const;
    void describe(MsgConfig::ProtoItemUnit& unit) const;
};

using Goods = std::vector<Amount>;

// Reads {name: amount, ...} from numbers.yaml, in the order of the names.
Goods goodsOf(const Numbers& amounts);

std::int32_t packedTypeOf(std::string_view name);
std::optional<std::string> nameOfGoods(std::int32_t packedType);
std::string styleOfGoods(std::string_view name);

// Returns packed types and amounts in turn, as notifications contain them.
std::vector<std::int32_t> pairsOf(const Goods& goods);

} // namespace quintfell::rules
