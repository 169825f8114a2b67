#pragma once

#include "protocol/home_numbers.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>

namespace quintfell {

class HomeCat;

// A tool that is for sale.
class Tool : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::string style() const { return item().descResource("style"); }
    const EarnableDesc& desc() const { return EarnablesLib::getDesc(style()); }

    // What one purchase brings, and its price: an amount of a packed type.
    virtual std::int32_t packSize() const = 0;
    std::int32_t priceType() const { return item().num("priceType"); }
    std::int32_t priceNum() const { return item().num("priceNum"); }

protected:
    std::string reportPrice() const;
};

// A medicine for cats that are injured, or for those in a coma. It stays when the player holds none, to be bought.
class HomeCatTool final : public Tool {
public:
    HomeCatTool(ItemPtr item, HomeCatState curedState) : Tool(std::move(item)), m_curedState(curedState) {}

    HomeCatState curedState() const { return m_curedState; }
    std::int32_t num() const { return item().num1(); }
    std::int32_t packSize() const override { return 1; }

    void applyOn(const HomeCat& cat);
    void buyAndApplyOn(const HomeCat& cat);

    std::string debug_report() const override;

private:
    HomeCatState m_curedState;
};

// A pack of tools for raids. How many of them the player holds shows only in a raid.
class RaidTool final : public Tool {
public:
    using Tool::Tool;

    std::int32_t packSize() const override { return item().num1(); }

    void buyAndActivate() { send(action(ActionChoice::BuyAndActivate)); }

    std::string debug_report() const override;
};

} // namespace quintfell
