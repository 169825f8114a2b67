#pragma once

#include "core/text/concat.h"
#include "servermodel/typed_item.h"

namespace quintfell {

// The player's boxes with random prizes, and the price of another one.
class LuckyBox final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t num() const { return item().num1(); }
    std::int32_t priceType() const { return item().num("priceType"); }
    std::int32_t priceNum() const { return item().num("priceNum"); }

    void open() { send(action(ActionChoice::Activate)); }
    void buyAndOpen() { send(action(ActionChoice::BuyAndActivate)); }

    std::string debug_report() const override { return concat(reportAs("LuckyBoxAgent"), " num=", num()); }
};

} // namespace quintfell
