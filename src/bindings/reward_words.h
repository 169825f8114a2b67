#pragma once

#include "bindings/query.h"
#include "servermodel/config/item_unit.h"

#include <vector>

// The words of every link that shows one entry of a list of goods. Such a link only finds its entry:
//
//   const LinkType<const ItemUnit*, Query> UILinkPrize{
//       .name = "link/prize",
//       .logName = "UILinkPrize",
//       .subject = [](Query& q) { return entry(q.world().prize(), q.integer("index")); },
//       .words = rewardWords(),
//   };

namespace quintfell {

// A gain or a loss with its sign; the link's "positiveColor" or "negativeColor" for it.
void pushDelta(int delta, Query& q);
void pushDeltaColor(int delta, Query& q);

// Says what the goods are, to whoever asks the control that shows them.
void pushTip(const EarnableDesc& desc, Query& q);

// For a kind of goods: its icons, its name and its description.
std::vector<UIWord<const EarnableDesc*, Query>> earnableWords();

// For an amount of goods: those, and the amount.
std::vector<UIWord<const ItemUnit*, Query>> rewardWords();

} // namespace quintfell
