#include "servermodel/home/tools.h"

#include "core/text/concat.h"
#include "servermodel/home/home_cat.h"

namespace quintfell {

std::string Tool::reportPrice() const {
    return concat(" priceType=", priceType(), " priceNum=", priceNum());
}

void HomeCatTool::applyOn(const HomeCat& cat) {
    sendGuarded(action(ActionChoice::Activate).withReceiver(cat.id()));
}

void HomeCatTool::buyAndApplyOn(const HomeCat& cat) {
    sendGuarded(action(ActionChoice::BuyAndActivate).withReceiver(cat.id()));
}

std::string HomeCatTool::debug_report() const {
    const char* name = m_curedState == HomeCatState::InComa ? "ComaMedicine" : "InjuryMedicine";
    return concat(reportAs(name), " num=", num(), reportPrice());
}

std::string RaidTool::debug_report() const {
    return concat(reportAs("RaidTool"), " type=", HOME_ITEM_TYPE_NAMES.toStr(HomeItemType{type()}),
                  " packSize=", packSize(), reportPrice());
}

} // namespace quintfell
