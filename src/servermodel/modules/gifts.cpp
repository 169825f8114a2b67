/*
 * Builds a gift's reward once, when the gift is created, and describes the gift for debugging.
 */
#include "servermodel/modules/gifts.h"

#include "core/text/concat.h"
#include "core/text/user_id.h"

namespace quintfell {

// The reward is read through item(), because box has already been moved from.
GiftBox::GiftBox(ItemPtr box, const StylesLib& styles)
    : TypedItem(std::move(box)), m_reward(ItemUnit::tryCreate(item().num1(), item().num2(), styles)) {}

std::string GiftBox::debug_report() const {
    return concat(reportAs("GiftBox"), " rewardType=", item().num1(), " rewardNum=", item().num2(),
                  " sender=", userIdToString(item().long3()));
}

} // namespace quintfell
