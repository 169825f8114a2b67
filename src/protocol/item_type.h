#pragma once

#include "core/math/numbers.h"

#include <cstdint>

namespace quintfell {

// A kind of goods: an item type, or one of its 16 sub-kinds, such as a piece of a collection. Prices and rewards name
// it by one number, the packed type, which is negative for a sub-kind.
class ItemType {
public:
    static constexpr std::int32_t NO_TYPE_SUB_INDEX = -1;

    constexpr explicit ItemType(std::int32_t type, std::int32_t subIndex = NO_TYPE_SUB_INDEX)
        : m_type(type), m_subIndex(subIndex) {}

    static constexpr std::int32_t packType(std::int32_t type, std::int32_t subIndex = NO_TYPE_SUB_INDEX) {
        if (subIndex == NO_TYPE_SUB_INDEX)
            return type;
        return wrappedDifference(0, wrappedSum(wrappedProduct(type, 16), subIndex));
    }

    static constexpr ItemType fromPackedType(std::int32_t packedType) {
        if (packedType >= 0)
            return ItemType(packedType);
        const std::int32_t both = wrappedDifference(0, packedType);
        return ItemType(both >> 4, both & 15);
    }

    constexpr std::int32_t packedType() const { return packType(m_type, m_subIndex); }
    constexpr std::int32_t type() const { return m_type; }
    constexpr std::int32_t subIndex() const { return m_subIndex; }
    constexpr bool hasSubIndex() const { return m_subIndex != NO_TYPE_SUB_INDEX; }

private:
    std::int32_t m_type;
    std::int32_t m_subIndex;
};

} // namespace quintfell
