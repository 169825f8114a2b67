#pragma once

#include "bindings/query.h"
#include "servermodel/config/item_unit.h"

#include <vector>

// Words for links that show one entry of a list of goods. Such a link only has to find its entry:
//
//   const LinkType<const ItemUnit*, Query> UILinkPrize{
//       .name = "link/prize",
//       .logName = "UILinkPrize",
//       .subject = [](const Query& q) { return entry(q.world().prize(), q.integer("index")); },
//       .words = rewardWords(),
//   };

namespace quintfell {

// Pushes a gain or a loss with its sign.
void pushDelta(int delta, Query& q);

// Pushes the link's "positiveColor" for a gain, or else its "negativeColor".
void pushDeltaColor(int delta, Query& q);

// Pushes a tooltip with the description of the goods.
void pushTip(const EarnableDesc& desc, Query& q);

// Returns the words for a kind of goods: its icons, name and description.
std::vector<UIWord<const EarnableDesc*, Query>> earnableWords();

// Returns the words for an amount of goods: those of earnableWords(), and some for the amount.
std::vector<UIWord<const ItemUnit*, Query>> rewardWords();

} // namespace quintfell
