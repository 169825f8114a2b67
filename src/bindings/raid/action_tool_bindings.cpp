#include "bindings/raid/raid_bindings.h"
#include "bindings/reward_words.h"
#include "core/text/concat.h"
#include "game/inventory.h"
#include "game/raid/raid_globals.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/raid/action_tool.h"
#include "ui/action/action_type.h"

namespace quintfell {

namespace {

// Returns the tool at "index" among those that help against the selected box or cat.
std::shared_ptr<ActionTool> relevantTool(const Query& q) {
    return entry(q.inventory().getRelevantActionTools(q.world().raidGlobals()), q.integer("index"));
}

struct StyledTool {
    const ActionTool& tool;
    const EarnableDesc& style;
    bool isChosen;
};

std::optional<StyledTool> styledTool(const Query& q) {
    const std::shared_ptr<ActionTool> tool = relevantTool(q);
    const EarnableDesc* style = tool ? q.inventory().findActionToolStyle(*tool) : nullptr;
    if (!style)
        return std::nullopt;
    return StyledTool{*tool, *style, q.inventory().isChosenToActivate(*tool)};
}

void watchRelevantTools(Query& q) {
    RaidGlobals& raid = q.world().raidGlobals();
    q.watch(q.inventory().changed(), raid.theft().targetChanged(), raid.attack().victimChanged());
}

const LinkType<std::optional<StyledTool>, Query> UILinkActionTool{
    .name = "link/actiontool",
    .logName = "UILinkActionTool",
    .watch = watchRelevantTools,
    .subject = styledTool,
    .words{
        {"isEmpty", [](auto& it, Query& q) { q.vote(it.tool.num() == 0); }},
        {"isActive", [](auto& it, Query& q) { q.vote(it.isChosen); }},
        {"num", [](auto& it, Query& q) { q.push(it.tool.num()); }},
        {"tip", [](auto& it, Query& q) { pushTip(it.style, q); }},
        {"icon56", [](auto& it, Query& q) { q.push(it.style.icon56); }},
        {"icon80", [](auto& it, Query& q) { q.push(it.style.icon80); }},
        {"button56", [](auto& it, Query& q) { q.push(UIButtonUpdateRequest{it.style.icon56}); }},
        {"button80", [](auto& it, Query& q) { q.push(UIButtonUpdateRequest{it.style.icon80}); }},
        {"anchor", [](auto& it, Query& q) { q.push(it.style.anchor); }},
        {"buttonStyle", [](auto& it, Query& q) { q.push(q.text(it.isChosen ? "activeStyle" : "inactiveStyle")); }},
    },
};

void selectToolAsLot(ActionTool& tool, const Query& q) {
    if (RaidTool* pack = q.inventory().findPurchaseLot(tool.originalId()))
        q.inventory().selectLot(*pack);
    else
        q.warn(concat("lot not found: index=", q.integer("index")));
}

void toggleTool(ActionTool& tool, const Query& q) {
    if (q.inventory().isChosenToActivate(tool))
        q.inventory().removeToolToActivate(tool);
    else
        q.inventory().addToolToActivate(tool);
}

const ActionType<std::shared_ptr<ActionTool>, Query> ActionToolAction{
    .name = "action/actiontool",
    .logName = "ActionToolAction",
    .subject = relevantTool,
    .missing = [](const Query& q) { q.warn(concat("tool not found: index=", q.integer("index"))); },
    .words{
        {"selectAsLot", selectToolAsLot},
        {"activate", [](auto& tool, const Query& q) { q.inventory().addToolToActivate(tool); }},
        {"deactivate", [](auto& tool, const Query& q) { q.inventory().removeToolToActivate(tool); }},
        {"toggle", toggleTool},
    },
};

} // namespace

void registerActionToolBindings(TypeFactory& factory) {
    registerTables(factory, UILinkActionTool, ActionToolAction);
}

} // namespace quintfell
