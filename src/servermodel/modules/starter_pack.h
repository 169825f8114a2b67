#pragma once

#include "servermodel/typed_item.h"

namespace quintfell {

// The starter pack, which can be bought only once. The item exists until the player has received the contents.
class StarterPack final : public TypedItem {
public:
    using TypedItem::TypedItem;

    bool isInPurchasing() const { return item().descBool("disabled"); }
    std::string widgetStyle() const { return item().descResource("style"); }

    void markPurchase() const { send(action()); }

    std::string debug_report() const override { return reportAs("StarterPackAgent"); }
};

} // namespace quintfell
