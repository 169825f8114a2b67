#pragma once

#include "servermodel/config/item_unit.h"
#include "servermodel/typed_item.h"
#include "servermodel/user_id.h"

#include <optional>
#include <string>

namespace quintfell {

// The item through which all waiting gifts are claimed.
class GiftController final : public TypedItem {
public:
    using TypedItem::TypedItem;

    void claimAll() { send(action(ActionChoice::Collect)); }

    std::string debug_report() const override { return reportAs("GiftController"); }
};

// A gift from a friend. Its content never changes.
class GiftBox final : public TypedItem {
public:
    GiftBox(ItemPtr item, const StylesLib& styles);

    const ItemUnit* rewardOrNull() const { return m_reward ? &*m_reward : nullptr; }
    UserId sender() const { return item().long3().value_or(0); }

    std::string debug_report() const override;

private:
    std::optional<ItemUnit> m_reward;
};

} // namespace quintfell
