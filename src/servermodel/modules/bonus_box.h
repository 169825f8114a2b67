#pragma once

#include "core/text/concat.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/typed_item.h"

namespace quintfell {

// A present from the server. The item disappears when it is claimed.
class BonusBox final : public TypedItem {
public:
    BonusBox(ItemPtr source, const StylesLib& styles)
        : TypedItem(std::move(source)), m_reward(ItemUnit::tryCreate(item().num1(), item().num2(), styles)) {}

    const std::optional<ItemUnit>& rewardOrNull() const { return m_reward; }

    // The window that announces the present. Empty if there is none.
    std::string window() const { return item().descResource("ui"); }

    void claim() { send(action(ActionChoice::Collect)); }

    std::string debug_report() const override {
        return concat(reportAs("BonusBox"), " rewardType=", item().num1(), " rewardNum=", item().num2(),
                      " window=", window());
    }

private:
    std::optional<ItemUnit> m_reward;
};

} // namespace quintfell
