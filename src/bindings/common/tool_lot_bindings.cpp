/*
 * Shows the tool that the player is about to buy and completes or cancels the purchase. The
 * inventory holds the selected lot, which "action/medicine" can set with "selectLot". The link
 * reads the lot's tool through toolOnOffer, while the action works on the lot itself and either
 * buys it or resets the selection.
 */
#include "bindings/common/common_bindings.h"
#include "bindings/query.h"
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "game/tool_purchase_lot.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/home/tools.h"

namespace quintfell {

namespace {

// No selected lot means no tool, which the link receives as a null subject.
const Tool* toolOnOffer(const Query& q) {
    const ToolPurchaseLot* lot = q.inventory().selectedLotOrNull();
    return lot ? &lot->tool() : nullptr;
}

// The icon is a pointer to a member of EarnableDesc, so one function serves all three sizes. The
// description is found by the type of the price, not of the tool; if there is none, nothing is
// pushed.
void pushPriceIcon(const Tool& tool, Query& q, auto icon) {
    if (const EarnableDesc* price = q.home().stylesLib().findDesc(tool.priceType()))
        q.push(price->*icon);
}

// A pack of 1 isn't a multi-pack, while a pack of 5 is.
const LinkType<const Tool*, Query> UILinkToolPurchaseLot{
    .name = "link/toollot",
    .logName = "UILinkToolPurchaseLot",
    .watch = [](Query& q) { q.watch(q.inventory().changed()); },
    .subject = toolOnOffer,
    .words{
        {"isMultiPack", [](auto& tool, Query& q) { q.vote(tool.packSize() != 1); }},
        {"packSize", [](auto& tool, Query& q) { q.push(tool.packSize()); }},
        {"icon56", [](auto& tool, Query& q) { q.push(tool.desc().icon56); }},
        {"icon80", [](auto& tool, Query& q) { q.push(tool.desc().icon80); }},
        {"name", [](auto& tool, Query& q) { q.push(tool.desc().name); }},
        {"description", [](auto& tool, Query& q) { q.push(tool.desc().description); }},
        {"priceIcon40", [](auto& tool, Query& q) { pushPriceIcon(tool, q, &EarnableDesc::icon40); }},
        {"priceIcon56", [](auto& tool, Query& q) { pushPriceIcon(tool, q, &EarnableDesc::icon56); }},
        {"priceIcon80", [](auto& tool, Query& q) { pushPriceIcon(tool, q, &EarnableDesc::icon80); }},
        {"priceNum", [](auto& tool, Query& q) { q.push(tool.priceNum()); }},
    },
};

// The lot is looked up when the action runs, since the selection may have been reset by then; in
// that case a warning replaces the purchase.
void buySelectedLot(const Query& q) {
    const ToolPurchaseLot* lot = q.inventory().selectedLotOrNull();
    if (!lot)
        return q.warn("no lot selected");
    lot->buyAndActivate();
}

const ActionType<void, Query> ToolPurchaseLotAction{
    .name = "action/toollot",
    .logName = "ToolPurchaseLotAction",
    .words{
        {"reset", [](const Query& q) { q.inventory().resetLotSelection(); }},
        {"buyAndActivate", buySelectedLot},
    },
};

} // namespace

void registerToolLotBindings(TypeFactory& factory) {
    registerTables(factory, UILinkToolPurchaseLot, ToolPurchaseLotAction);
}

} // namespace quintfell
