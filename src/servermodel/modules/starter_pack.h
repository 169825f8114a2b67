#pragma once

#include "servermodel/typed_item.h"

namespace quintfell {

// The present that can be bought once. It is there until its contents have come.
class StarterPack final : public TypedItem {
public:
    using TypedItem::TypedItem;

    bool isInPurchasing() const { return item().descBool("disabled"); }
    std::string widgetStyle() const { return item().descResource("style"); }

    void markPurchase() const { send(action()); }

    std::string debug_report() const override { return reportAs("StarterPackAgent"); }
};

} // namespace quintfell
