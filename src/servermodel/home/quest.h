#pragma once

#include "servermodel/config/item_unit.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// The player's current quest. The reward's items are those that the quest had when it came.
class Quest final : public TypedItem {
public:
    Quest(ItemPtr item, const StylesLib& styles);

    bool isNew() const { return item().bit(); }
    bool isCompleted() const { return item().flag("isCompleted"); }
    std::int32_t actionsPerformed() const { return item().num1(); }
    std::int32_t actionsTotal() const { return item().num2(); }
    const ItemUnits& rewardItems() const { return m_rewardItems; }
    std::int32_t rewardExp() const { return item().num("rewardExp"); }

    const QuestDesc& desc() const { return QuestsLib::getDesc(item().descResource("style")); }

    // Returns a text of the quest's description, with the number of actions filled in.
    std::string text(std::string_view resId) const;

    void markAsSeen() { send(action(ActionChoice::MarkRead)); }
    void claimReward() { send(action(ActionChoice::Collect)); }

    std::string debug_report() const override { return reportAs("Quest"); }

private:
    ItemUnits m_rewardItems;
};

} // namespace quintfell
