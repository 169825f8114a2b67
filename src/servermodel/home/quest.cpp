/*
 * Takes the rewards from the quest's item at construction, and fills the quest's texts on demand.
 */
#include "servermodel/home/quest.h"

#include "core/text/string_utils.h"
#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

Quest::Quest(ItemPtr quest, const StylesLib& styles)
    : TypedItem(std::move(quest)), m_rewardItems(ItemUnit::rewardFromItem(item(), styles)) {}

std::string Quest::text(std::string_view resId) const {
    // The total is read at each call, so the text follows the item.
    return StringUtils::substitute(ResPackManager::getHandler(resId).asText(), actionsTotal());
}

} // namespace quintfell
