/*
 * Registers actions that move the focus on the home and raid fields and that handle leaving the
 * app. The focus actions reach the fields through the view of the current world. The exit action
 * works on a plain UIQuery and looks for the world itself, so that its confirmation also works
 * without one.
 */
#include "bindings/common/common_bindings.h"
#include "bindings/query.h"
#include "core/text/concat.h"
#include "ui/ui_host.h"
#include "world/home/home_field.h"
#include "world/raid/raid_field.h"
#include "world/view.h"

namespace quintfell {

namespace {

// Any other name, also an absent one, gives nullptr, and ResetFocus then logs the name it was
// given.
FieldBase* namedField(const Query& q) {
    const std::string name = q.text("field");
    if (name == "raid")
        return &q.view().raidField();
    return name == "home" ? &q.view().homeField() : nullptr;
}

// Here the field comes from the "field" parameter, while SetFocus takes it from its word. A new
// field therefore needs an entry in namedField and another in SetFocus.
const ActionType<FieldBase*, Query> ResetFocus{
    .name = "action/resetfocus",
    .logName = "ResetFocus",
    .subject = namedField,
    .missing = [](const Query& q) { q.warn(concat("unknown field: ", q.text("field"))); },
    .run = [](FieldBase& field, const Query&) { field.resetFocus(); },
};

// The target is given by number in "widgetId", and the field itself decides whether it can take
// the focus.
const ActionType<void, Query> SetFocus{
    .name = "action/setfocus",
    .logName = "SetFocus",
    .words{
        {"home", [](const Query& q) { q.view().homeField().trySetFocus(q.integer("widgetId")); }},
        {"raid", [](const Query& q) { q.view().raidField().trySetFocus(q.integer("widgetId")); }},
    },
};

// Takes the operation as a member pointer, so that showing and closing the confirmation share one
// check for the world. Without a world nothing is called and the absence is logged.
void askView(const UIQuery& q, void (View::*operation)()) {
    if (World* world = World::current())
        (world->view().*operation)();
    else
        q.logNoGame();
}

// This type doesn't use Query, because the error screen also needs "confirm" and has no world.
const ActionType<void> UIActionExit{
    .name = "action/exit",
    .logName = "UIActionExit",
    .words{
        {"ask", [](const UIQuery& q) { askView(q, &View::showExitConfirmation); }},
        {"cancel", [](const UIQuery& q) { askView(q, &View::closeExitConfirmation); }},
        {"confirm", [](const UIQuery& q) { q.host().exitApp(); }},
    },
    .run = [](const UIQuery&) {},
};

} // namespace

void registerViewBindings(TypeFactory& factory) {
    registerTables(factory, ResetFocus, SetFocus, UIActionExit);
}

} // namespace quintfell
