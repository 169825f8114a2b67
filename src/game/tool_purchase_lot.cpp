#include "game/tool_purchase_lot.h"

namespace quintfell {

const Tool& ToolPurchaseLot::tool() const {
    if (m_pack)
        return *m_pack;
    return *m_medicine;
}

void ToolPurchaseLot::buyAndActivate() const {
    if (m_pack)
        m_pack->buyAndActivate();
    else
        m_medicine->buyAndApplyOn(*m_patient);
}

} // namespace quintfell
