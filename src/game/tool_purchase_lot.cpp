/*
 * Forwards to whichever kind of offer the variant holds; once Therapy is ruled out, std::get for
 * Pack can't throw.
 */
#include "game/tool_purchase_lot.h"

namespace quintfell {

const Tool& ToolPurchaseLot::tool() const {
    if (const auto* therapy = std::get_if<Therapy>(&m_offer))
        return *therapy->medicine;
    return *std::get<Pack>(m_offer);
}

void ToolPurchaseLot::buyAndActivate() const {
    if (const auto* therapy = std::get_if<Therapy>(&m_offer))
        therapy->medicine->buyAndApplyOn(*therapy->patient);
    else
        std::get<Pack>(m_offer)->buyAndActivate();
}

} // namespace quintfell
