#pragma once

#include "protocol/home_numbers.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>

namespace quintfell {

class HomeCat;

// A tool that can be bought.
class Tool : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::string style() const { return item().descResource("style"); }
    const EarnableDesc& desc() const { return EarnablesLib::getDesc(style()); }

    // The number of tools in one purchase, and the packed type and amount of its price.
    virtual std::int32_t packSize() const = 0;
    std::int32_t priceType() const { return item().num("priceType"); }
    std::int32_t priceNum() const { return item().num("priceNum"); }

protected:
    std::string reportPrice() const;
};

// A medicine for injured cats or for cats in a coma. The item also exists while the player has none, so that it can be
// bought.
class HomeCatTool final : public Tool {
public:
    HomeCatTool(ItemPtr item, HomeCatState curedState) : Tool(std::move(item)), m_curedState(curedState) {}

    HomeCatState curedState() const { return m_curedState; }
    std::int32_t num() const { return item().num1(); }
    std::int32_t packSize() const override { return 1; }

    void applyOn(HomeCat& cat) { give(cat, ActionChoice::Activate); }
    void buyAndApplyOn(HomeCat& cat) { give(cat, ActionChoice::BuyAndActivate); }

    std::string debug_report() const override;

private:
    void give(HomeCat& cat, ActionChoice choice);

    HomeCatState m_curedState;
};

// A pack of raid tools that can be bought. The player's number of tools is only known during a raid.
class RaidTool final : public Tool {
public:
    using Tool::Tool;

    std::int32_t packSize() const override { return item().num1(); }

    void buyAndActivate() { send(action(ActionChoice::BuyAndActivate)); }

    std::string debug_report() const override;
};

} // namespace quintfell
