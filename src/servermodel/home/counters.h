#pragma once

#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// What the player holds of one kind of goods: fish, coins or stars. Its type is their packed type.
class MaterialCounter final : public TypedItem {
public:
    // Reports call it by the name: "Fish".
    MaterialCounter(ItemPtr item, std::string debugName)
        : TypedItem(std::move(item)), m_debugName(std::move(debugName)) {}

    std::int32_t num() const { return item().num1(); }

    std::string debug_report() const override;

private:
    std::string m_debugName;
};

// What raids and boss fights cost. Its timer runs while it is being restored.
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

    // Gathered within the level, and needed to pass it.
    std::int32_t expNum() const { return item().num2(); }
    std::int32_t expNext() const { return static_cast<std::int32_t>(item().long3().value_or(0)); }

    std::string debug_report() const override;
};

// The pieces of one collection that the player holds. Each piece is a kind of goods of its own.
class Collection final : public TypedItem {
public:
    static constexpr int PIECES_NUM = 5;

    using TypedItem::TypedItem;

    std::int32_t packedType(int piece) const;
    std::int32_t num(int piece) const;

    std::string debug_report() const override;
};

} // namespace quintfell
