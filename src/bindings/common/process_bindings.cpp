/*
 * Shows a running game process and lets the player boost it. The link and the action both find the
 * process through namedProcess, by the text "name" of the query, so a window has to give both the
 * same name to show and boost the same process.
 */
#include "bindings/common/common_bindings.h"
#include "bindings/query.h"
#include "bindings/timer_request.h"
#include "core/text/concat.h"
#include "game/game_process_list.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

namespace {

const GameProcess* namedProcess(const Query& q) {
    return q.world().gameProcesses().find(q.text("name"));
}

// Observes the process. A link to the boost price also observes the timer, because the price may fall with time.
void watchProcess(Query& q) {
    const std::string name = q.text("name");
    // An empty name is reported but doesn't stop the function; the signals are still watched.
    if (name.empty())
        q.warn("no name found");
    q.watch(q.world().gameProcesses().changed(name));
    if (q.word() == "boostPriceCoins")
        q.watch(q.windows().timer().signal());
}

// The text "name" in the query is the key for the lookup, while the word "name" answers with
// displayName(). That one may be empty, which "hasName" tells.
const LinkType<const GameProcess*, Query> UILinkGameProcess{
    .name = "link/process",
    .logName = "UILinkGameProcess",
    .watch = watchProcess,
    .subject = namedProcess,
    .words{
        {"hasName", [](auto& process, Query& q) { q.vote(!process.displayName().empty()); }},
        {"name", [](auto& process, Query& q) { q.push(process.displayName()); }},
        {"timer", [](auto& process, Query& q) { q.push(timerRequest(process.timer())); }},
        {"canBoost", [](auto& process, Query& q) { q.vote(process.canBoost()); }},
        {"boostPriceCoins", [](auto& process, Query& q) { q.push(process.boostPriceCoins()); }},
    },
};

// Asks canBoost() again at the moment of the action, as the answer that a window shows may be
// older.
void boostIfPossible(const GameProcess& process, const Query& q) {
    if (!process.canBoost())
        return q.warn(concat("can't boost: ", q.text("name")));
    process.boost();
}

const ActionType<const GameProcess*, Query> BoostProcess{
    .name = "action/boostprocess",
    .logName = "BoostProcess",
    .subject = namedProcess,
    .missing = [](const Query& q) { q.warn(concat("no process found: ", q.text("name"))); },
    .run = boostIfPossible,
};

} // namespace

void registerProcessBindings(TypeFactory& factory) {
    registerTables(factory, UILinkGameProcess, BoostProcess);
}

} // namespace quintfell
