#include "servermodel/home/tools.h"

#include "core/text/concat.h"
#include "servermodel/home/home_cat.h"

namespace quintfell {

std::string Tool::reportPrice() const {
    return concat(" priceType=", priceType(), " priceNum=", priceNum());
}

// The server's answer doesn't tell which medicine it was, so the cat remembers its animation.
void HomeCatTool::give(HomeCat& cat, ActionChoice choice) {
    cat.setMedicineAnimation(desc().usageEffect);
    sendGuarded(action(choice).withReceiver(cat.id()));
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
