/*
 * Replaces the server's notifications with callbacks that play the outcome of a theft, an attack
 * or a boss fight. buildNotify() files a callback under a number and puts that number into a
 * record; when the record comes back through updateWorld(), the callback is taken out and run. The
 * callbacks of a script lead to showMockedNotification(), which picks a function by the key in the
 * entry and gives it a MockedOutcome: the values under that key, the made-up items and the world.
 */
#include "agents/intro/mocked_notifications.h"

#include "agents/intro/item_mockers.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "game/results/mission_result_data.h"
#include "protocol/MsgItems.pb.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/config/gamec.h"
#include "world/boss/boss_screen.h"
#include "world/raid/fish_box_widget.h"
#include "world/raid/host_cat_widget.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {
namespace {

// Lives only for the call of one outcome function, since it refers to the items and the world
// without owning them. The order of its fields matters, because showMockedNotification() fills it
// by position.
struct MockedOutcome {
    // Returns null for an unknown name. The item belongs to its agent, so don't keep the pointer.
    const Item* itemNamed(const std::string& name) const {
        const auto found = items.find(name);
        return found != items.end() ? &found->second.agent->item() : nullptr;
    }

    // The server has no style for made-up currencies, so each entry names its own.
    ItemUnits units(std::string_view key) const {
        ItemUnits all;
        for (const Archive& unit : keys.getDescs(key)) {
            const std::string style = unit.getString("style");
            const std::string name = unit.getString("typeFromItem");
            // The type is taken from a made-up item, so that item must exist before the
            // notification is shown. A bad unit is skipped and the others are kept: of three
            // units, one without a style, two are returned.
            if (const Item* item = itemNamed(name); item && !style.empty())
                all.emplace_back(item->type(), unit.getInteger("num"), EarnablesLib::getDesc(style));
            else
                Logger::warning(concat("[MockedLocation][readItemUnits] no style or item found: style=", style,
                                       " item=", item ? name : "null"));
        }
        return all;
    }

    // Finds the widget by the id of the item called "name" in the entry; an unknown name is looked
    // up as id 0. The complaint is logged with the id at its end. Callers must check for null.
    template <class Widget>
    Widget* target(std::string_view complaint) const {
        const Item* item = itemNamed(keys.getString("name"));
        const std::int32_t id = item ? item->id() : 0;
        Widget* widget = field().findWidget<Widget>(id);
        if (!widget)
            Logger::warning(concat("[MockedLocation] ", complaint, id));
        return widget;
    }

    FishBoxWidget* box() const { return target<FishBoxWidget>("can't find theft target: "); }
    RaidField& field() const { return world.view().raidField(); }
    std::int32_t points() const { return keys.getInteger("tournamentPoints"); }

    Archive keys;
    const MockedItems& items;
    World& world;
};

// Without the box nothing happens at all, so no profit is added for a theft that can't be shown.
void mockTheftSuccess(const MockedOutcome& outcome) {
    if (FishBoxWidget* box = outcome.box()) {
        outcome.field().addActionProfit(outcome.units("profit"));
        box->finishTheftChoreographySuccess(outcome.points());
    }
}

void mockTheftFailed(const MockedOutcome& outcome) {
    if (FishBoxWidget* box = outcome.box()) {
        outcome.field().addActionPenalty(outcome.units("penalty"));
        box->finishTheftChoreographyFail(outcome.points());
    }
}

void mockAttackSuccess(const MockedOutcome& outcome) {
    if (auto* host = outcome.target<HostCatWidget>("cant find attack target: ")) {
        outcome.field().addActionProfit(outcome.units("profit"));
        host->startAttackSuccess(outcome.points());
    }
}

// An unknown species gets the index of the first one, but speciesName keeps the word from the
// script. Whether the experience is at its maximum is worked out from the level and "expNum", not
// read from the entry.
MissionCatResult mockedFighter(const Archive& fighter, const Gamec& gamec) {
    const int level = fighter.getInteger("level");
    const int exp = fighter.getInteger("expNum");
    const std::string species = fighter.getString("species");
    return {.level = level,
            .damageCaused = fighter.getInteger("damage"),
            .expCurrent = exp,
            .expGained = fighter.getInteger("expGained"),
            .speciesIdx = mockedSpeciesIdx(gamec, species, "[MockedLocation][bossDefeated]"),
            .speciesName = species,
            .isExpMaxedOut = gamec.isCatExpMaxedOut(level, exp)};
}

// Needs no target: the result goes straight to the boss screen, with the cats in the order of the
// script.
void mockBossDefeated(const MockedOutcome& outcome) {
    const Archive& keys = outcome.keys;
    std::vector<MissionCatResult> cats;
    for (const Archive& fighter : keys.getDescs("fighters"))
        cats.push_back(mockedFighter(fighter, outcome.world.gamec()));
    const MissionResultData result(keys.getInteger("playerExp"), outcome.points(), outcome.units("mainReward"),
                                   outcome.units("extraRewards"), std::move(cats));
    outcome.world.view().bossScreen().startBossDefeated(keys.getInteger("totalHP"), result,
                                                        keys.getBool("showResults"));
}

// Searched from top to bottom, and the first key found in an entry wins, so an entry can show only
// one outcome. A new kind of outcome needs just a function and a row.
constexpr std::pair<std::string_view, void (*)(const MockedOutcome&)> MOCKED_OUTCOMES[] = {
    {"theftSuccess", mockTheftSuccess},
    {"theftFailed", mockTheftFailed},
    {"attackSuccess", mockAttackSuccess},
    {"bossDefeated", mockBossDefeated},
};

} // namespace

std::shared_ptr<const MsgItems::ItemNotify> MockedNotificationHandler::buildNotify(std::function<void()> callback) {
    auto notification = std::make_shared<MsgItems::ItemNotify>();
    // The item field serves as the key of the callback, not as the id of an item. The first record
    // gets 1, the next 2, and numbers aren't reused.
    notification->set_item(m_nextId);
    m_callbacks[m_nextId++] = std::move(callback);
    return notification;
}

void MockedNotificationHandler::updateWorld(const MsgItems::ItemNotify& notification) {
    // Extracting removes the callback from the map before it runs, while the node keeps it alive
    // during the call. It may therefore build new notifications, and a record that is delivered
    // twice logs an error instead of playing again.
    if (const auto told = m_callbacks.extract(notification.item()))
        told.mapped()();
    else
        Logger::error(concat("[MockedNotificationHandler] callback not found: ", notification.item()));
}

void showMockedNotification(const Archive& entry, const MockedItems& items, World& world) {
    for (const auto& [key, show] : MOCKED_OUTCOMES)
        if (entry.hasKey(key))
            return show({entry.getDesc(key), items, world});
}

} // namespace quintfell
