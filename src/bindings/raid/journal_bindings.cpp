#include "bindings/query.h"
#include "bindings/raid/raid_bindings.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "game/raid/journal.h"
#include "platform/text/date_format.h"
#include "servermodel/config/game_options.h"
#include "servermodel/home/map_items.h"
#include "servermodel/users/user_dispatcher.h"
#include "ui/scroll/scroll_helper.h"
#include "ui/text/time_format.h"
#include "ui/window/ui_dispatcher.h"

#include <algorithm>

namespace quintfell {

namespace {

const JournalEntry* journalEntryOfRow(const Query& q) {
    Journal& journal = q.world().journal();
    return entry(journal.entries(), q.rowIn(journal.scroll()));
}

// Returns the player who made the raid. The journal doesn't know which bot it was, so the bot with the id 1 stands for
// all of them.
UserDescription& raiderOf(const JournalEntry& raid, World& world) {
    if (raid.enemyId != 0)
        return world.users().touchUser(raid.enemyId);
    return world.users().touchBot(1, world.statsList().getRealValue(GameOptions::STATS_ID_PLAYER_LEVEL));
}

// Returns the amount of stolen fish, or 0 for a made-up entry, which has no source.
std::int32_t stolenFish(const JournalEntry& raid) {
    std::int32_t fish = 0;
    if (raid.source)
        for (const std::int32_t size : raid.source->stolenFishBoxSizes())
            fish = wrappedSum(fish, size);
    return fish;
}

// Pushes how long ago the raid was, in the "timeFormat". For a raid that is a day old or older, pushes the date.
void pushTimeAgo(const JournalEntry& raid, Query& q) {
    constexpr double DAY = 86'400'000;
    const std::unique_ptr<ITimeFormat> format = q.keys().getObject<ITimeFormat>("timeFormat");
    const Ref<IItemContext> place = raid.source ? raid.source->item().context() : Ref<IItemContext>();
    const double age = place ? place->systemTimeContext().currentTime() - raid.timestamp : DAY;
    q.push(format && age < DAY ? format->format(std::max(age, 0.0))
                               : DateFormat::formatShortDateAndTime(raid.timestamp));
}

void watchJournal(Query& q) {
    q.watch(q.world().journal().changed(), q.world().journal().scroll().indexChanged());
    if (q.word() == "timeAgo")
        q.watch(q.windows().timer().signal());
}

const LinkType<const JournalEntry*, Query> UILinkJournal{
    .name = "link/journal",
    .logName = "UILinkJournal",
    .watch = watchJournal,
    .subject = journalEntryOfRow,
    .words{
        {"user", [](auto& raid, Query& q) { q.push(Value::live(raiderOf(raid, q.world()))); }},
        {"date", [](auto& raid, Query& q) { q.push(DateFormat::formatShortDateAndTime(raid.timestamp)); }},
        {"timeAgo", pushTimeAgo},
        {"isKilledCat", [](auto& raid, Query& q) { q.vote(raid.isKilledCat); }},
        {"isStoleFish", [](auto& raid, Query& q) { q.vote(raid.isStoleFish); }},
        {"stolenFish", [](auto& raid, Query& q) { q.push(stolenFish(raid)); }},
    },
};

const ActionType<const JournalEntry*, Query> Revenge{
    .name = "action/revenge",
    .logName = "Revenge",
    .subject = journalEntryOfRow,
    .missing =
        [](const Query& q) { q.warn(concat("journal entry not found by visual index ", q.integer("visualIndex"))); },
    .run = [](const JournalEntry& raid, const Query&) { raid.revenge(); },
};

} // namespace

void registerJournalBindings(TypeFactory& factory) {
    registerTables(factory, UILinkJournal, Revenge);
    const auto scroll = [](const Query& q) -> ListScrollState& { return q.world().journal().scroll(); };
    SourceListScrollState::registerType<Query>(factory, "scroll/journal", scroll);
}

} // namespace quintfell
