#pragma once

#include "core/text/concat.h"
#include "servermodel/typed_item.h"

namespace quintfell {

// How far the player has come in the row of days that each bring a reward.
class DailyBonus final : public TypedItem {
public:
    using TypedItem::TypedItem;

    // From 0.
    std::int32_t day() const { return item().num1(); }
    bool isReadyToCollect() const { return item().bit(); }

    void collect() { sendGuarded(action(ActionChoice::Collect)); }

    std::string debug_report() const override { return concat(reportAs("DailyBonusAgent"), " day=", day()); }
};

} // namespace quintfell
