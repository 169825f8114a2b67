#pragma once

#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// The player's amount of one kind of goods: fish, coins or stars. The item's type is the packed type of the goods.
class MaterialCounter final : public TypedItem {
public:
    // The name is for reports, such as "Fish".
    MaterialCounter(ItemPtr item, std::string debugName)
        : TypedItem(std::move(item)), m_debugName(std::move(debugName)) {}

    std::int32_t num() const { return item().num1(); }

    std::string debug_report() const override;

private:
    std::string m_debugName;
};

// The player's energy, which raids and boss fights cost. The timer runs while energy is being restored.
class Energy final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t num() const { return item().num1(); }
    std::int32_t max() const { return item().num2(); }
    std::int32_t refillPriceCoins() const { return item().num("refillPriceCoins"); }

    TimerBoost refillBoost();

    std::string debug_report() const override;
};

class PlayerLevel final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t level() const { return item().num1(); }

    // The experience within the current level, and the amount that the level needs.
    std::int32_t expNum() const { return item().num2(); }
    std::int32_t expNext() const { return static_cast<std::int32_t>(item().long3().value_or(0)); }

    std::string debug_report() const override;
};

// The player's pieces of one collection. Each piece is a separate kind of goods.
class Collection final : public TypedItem {
public:
    static constexpr int PIECES_NUM = 5;

    using TypedItem::TypedItem;

    std::int32_t packedType(int piece) const;
    std::int32_t num(int piece) const;

    std::string debug_report() const override;
};

} // namespace quintfell
