/*
 * Gives the UI access to the enemies on the map and to the map screen itself. A link finds an
 * enemy pin by its key and pushes the player behind it, and an action opens or closes the map or
 * attacks such a pin. Both use the same lookup, so a key means the same enemy in either.
 */
#include "bindings/map/map_bindings.h"

#include "bindings/query.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "world/map/map_screen.h"
#include "world/view.h"

namespace quintfell {

namespace {

// Returns nullptr if no pin has the key; both users of this function have to expect that.
EnemyPin* pinOfKey(const Query& q) {
    return q.view().mapScreen().pins().findEnemyByKey(q.text("key"));
}

const LinkType<EnemyPin*, Query> UILinkMapEnemy{
    .name = "link/mapenemy",
    .logName = "UILinkMapEnemy",
    .watch = [](Query& q) { q.watch(q.view().mapScreen().pins().changed()); },
    .subject = pinOfKey,
    .missing = [](Query& q) { q.warn(concat("cannot find enemy: ", q.text("key"))); },
    .words{
        {"user", [](auto& pin, Query& q) { q.push(Value::live(pin.user())); }},
    },
};

// MapAction has no subject, because "open" and "close" need no pin. The null check that a subject
// would bring is therefore made here.
void attackPin(const Query& q) {
    if (const EnemyPin* pin = pinOfKey(q))
        q.world().matching().attackEnemy(pin->user());
    else
        Logger::error("[MapAction] wrong attack target");
}

const ActionType<void, Query> MapAction{
    .name = "action/map",
    .logName = "MapAction",
    .words{
        {"open", [](const Query& q) { q.view().enter(View::Screen::MAP); }},
        {"close", [](const Query& q) { q.view().leave(View::Screen::MAP); }},
        {"attack", attackPin},
    },
    .run = [](const Query&) {},
};

} // namespace

void registerMapBindings(TypeFactory& factory) {
    registerTables(factory, UILinkMapEnemy, MapAction);
}

} // namespace quintfell
