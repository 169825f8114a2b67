#pragma once

#include "servermodel/config/descriptions.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace quintfell {

class Item;
class ItemUnit;
class StylesLib;

// Several amounts, such as a price, a reward or the ingredients of a recipe.
using ItemUnits = std::vector<ItemUnit>;

// An amount of one kind of goods, with its description. For a type without a style no unit is made, and that is logged.
class ItemUnit {
public:
    // The description must live as long as the program runs.
    ItemUnit(std::int32_t packedType, std::int32_t num, const EarnableDesc& desc)
        : m_packedType(packedType), m_num(num), m_desc(&desc) {}

    static std::optional<ItemUnit> tryCreate(std::int32_t packedType, std::int32_t num, const StylesLib& styles);
    static void tryAppend(ItemUnits& units, std::int32_t packedType, std::int32_t num, const StylesLib& styles);

    // Reads the rewards of a quest or a cup. There are up to three.
    static ItemUnits rewardFromItem(const Item& item, const StylesLib& styles);

    template <class Messages>
    static ItemUnits fromProtoVec(const Messages& messages, const StylesLib& styles) {
        ItemUnits units;
        for (const auto& message : messages)
            tryAppend(units, message.packed_type(), message.num(), styles);
        return units;
    }

    std::int32_t packedType() const { return m_packedType; }
    std::int32_t num() const { return m_num; }
    const EarnableDesc& desc() const { return *m_desc; }

private:
    std::int32_t m_packedType;
    std::int32_t m_num;
    const EarnableDesc* m_desc;
};

} // namespace quintfell
