#pragma once

#include "core/text/concat.h"
#include "servermodel/typed_item.h"

namespace quintfell {

// The player's progress in the daily rewards.
class DailyBonus final : public TypedItem {
public:
    using TypedItem::TypedItem;

    // The number of the day, beginning at 0.
    std::int32_t day() const { return item().num1(); }
    bool isReadyToCollect() const { return item().bit(); }

    void collect() { sendGuarded(action(ActionChoice::Collect)); }

    std::string debug_report() const override { return concat(reportAs("DailyBonusAgent"), " day=", day()); }
};

} // namespace quintfell
