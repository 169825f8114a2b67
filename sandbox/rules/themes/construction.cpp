/*
 * Packs a construction's condition into the flags of its item's state, and leads it through timed
 * work. An upgrade or a production starts the timer; when it ends, or when the player pays to skip
 * it, finishWork either raises the level or marks a product as ready. Both kinds of work share one
 * timer, so the UPGRADING flag alone tells them apart. The refresh rule derives the lock and the
 * upgrade flags from the levels, while READY and UPGRADING change only as work starts, ends or is
 * collected. Construction::add must register a type before its theme can build on this cycle.
 */
#include "sandbox/rules/themes/construction.h"

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

constexpr std::int64_t HOUR = 3'600'000;

// The client reads a construction's flags from its state, which is 1 more than the sum of these.
enum ConstructionFlag { LOCKED = 1, READY = 2, HAS_UPGRADES = 4, UPGRADE_ENABLED = 8, UPGRADING = 16, ALL_FLAGS = 31 };

// Lists the states in which a flag is set, whatever the others are. For LOCKED these are the odd
// sums 1, 3 to 31, thus the states 2, 4 to 32.
std::vector<std::int32_t> statesWith(ConstructionFlag flag) {
    std::vector<std::int32_t> states;
    for (std::int32_t flags = 0; flags <= ALL_FLAGS; ++flags)
        if (flags & flag)
            states.push_back(flags + 1);
    return states;
}

// State 1 means that no flag is set. State 13 stands for 12, which is HAS_UPGRADES and
// UPGRADE_ENABLED.
bool hasFlag(const Item& item, ConstructionFlag flag) {
    return (item.state - 1) & flag;
}

// Clears the flag's bit before setting it, and keeps the other flags. Setting UPGRADING in state
// 13 turns 12 into 28, so the state becomes 29.
void setFlag(Item& item, ConstructionFlag flag, bool isSet) {
    item.state = 1 + (((item.state - 1) & ~flag) | (isSet ? flag : 0));
}

Numbers numbersOfConstruction(Type type) {
    return numbers("constructions")[HOME_ITEM_TYPE_NAMES.toStr(type)];
}

void refreshConstruction(Turn& turn, Item& item) {
    const Numbers own = Construction::numbersOf(item);
    const std::int32_t playerLevel = turn.player.level();
    // Levels count from 1, so with five rows a construction of level 4 has an upgrade left and one
    // of level 5 has none.
    const bool hasUpgrades = item.nums["level"] < own["levels"].size();
    setFlag(item, LOCKED, playerLevel < own["playerLevel"].integer());
    setFlag(item, HAS_UPGRADES, hasUpgrades);
    // An upgrade's conditions stand in the row of the level it leads to. At the highest level
    // nextLevel returns the current row, so hasUpgrades has to be checked first.
    setFlag(item, UPGRADE_ENABLED,
            hasUpgrades && playerLevel >= Construction::nextLevel(item)["upgrade.playerLevel"].integer());
    item.nums["coinsToSkipTimer"] = own.integerOr("skipPrice", 0);
}

// UPGRADING needs no check of its own, because an upgrade has a timer for as long as it runs.
void requireIdle(const Item& item) {
    require(!hasFlag(item, LOCKED) && !hasFlag(item, READY) && !item.timer);
}

void startUpgrade(Turn& turn, Item& item, const Action&) {
    requireIdle(item);
    require(hasFlag(item, UPGRADE_ENABLED));
    const Numbers upgrade = Construction::nextLevel(item)["upgrade"];
    turn.pay(goodsOf(upgrade["price"]));
    turn.startTimer(item, upgrade["time"].duration());
    setFlag(item, UPGRADING, true);
}

// Serves both the timer's end and skipWork. In the latter case the timer is still running, and
// requireIdle would refuse new work if it stayed.
void finishWork(Turn& turn, Item& item) {
    item.timer.reset();
    if (!hasFlag(item, UPGRADING))
        return setFlag(item, READY, true);
    setFlag(item, UPGRADING, false);
    ++item.nums["level"];
    turn.count("upgrade");
    turn.home.notify(HomeNotificationType::UpgradeComplete, {.arg1 = item.id});
}

void skipWork(Turn& turn, Item& item, const Action&) {
    require(item.timer.has_value());
    // Rounds up to whole hours, so each hour that has begun costs its full price: 90 minutes left
    // count as 2 hours, exactly 60 minutes as 1.
    const auto hoursLeft = static_cast<std::int32_t>((item.timer->end - turn.now + HOUR - 1) / HOUR);
    const std::int32_t upgradePrice = hoursLeft * numbers("constructions.upgradeSkipCoinsPerHour").integer();
    turn.pay({{"coins", hasFlag(item, UPGRADING) ? upgradePrice : item.nums["coinsToSkipTimer"]}});
    turn.count("skip");
    finishWork(turn, item);
}

void configureUpgrades(MsgConfig::SharedConfig& config, Type type) {
    // The price per hour is common to the constructions, so only the first one to be added writes
    // it.
    if (config.upgrade_boost_price_zones().empty()) {
        MsgConfig::ProtoUpgradeBoostPriceZone& zone = *config.add_upgrade_boost_price_zones();
        zone.set_coins_per_hour(numbers("constructions.upgradeSkipCoinsPerHour").integer());
        zone.set_active_for_hours(1);
    }
    MsgConfig::ProtoTypeUpgrades& upgrades = *config.add_upgrades_map();
    upgrades.set_type_id(static_cast<std::int32_t>(type));
    for (const Numbers& level : numbersOfConstruction(type)["levels"].entries()) {
        // A row without an upgrade can't be reached by one, as with a level that constructions
        // start at.
        if (!level.has("upgrade"))
            continue;
        MsgConfig::ProtoUpgrade& step = *upgrades.add_upgrades();
        for (const Amount& amount : goodsOf(level["upgrade.price"]))
            amount.describe(*step.add_price());
        step.set_time(level["upgrade.time"].duration());
        step.set_player_level_to_unlock(level["upgrade.playerLevel"].integer());
    }
}

} // namespace

void Construction::add(RuleBook& book, Type type, HomeItemClass itemClass) {
    const Numbers own = numbersOfConstruction(type);
    configureUpgrades(book.config, type);
    book.describe(type, itemClass)
        .resource("widgetStyle", own["style"].text())
        .integer("playerLevelToUnlock", own["playerLevel"].integer())
        .flag("disabled", statesWith(LOCKED))
        .flag("active", statesWith(READY))
        .flag("hasUpgrades", statesWith(HAS_UPGRADES))
        .flag("isUpgradeEnabled", statesWith(UPGRADE_ENABLED))
        .flag("isUpgrading", statesWith(UPGRADING));
    // The starting level is capped at the number of rows: a constructionLevel of 3 becomes 2 if
    // there are just two levels.
    book.moveIn.emplace_back(own.key(), [=](Turn& turn) {
        turn.home.add(type).nums["level"] =
            std::min(turn.beginnings()["constructionLevel"].integer(), own["levels"].size());
    });
    book.refresh.emplace_back([=](Turn& turn) { refreshConstruction(turn, turn.home.the(type)); });
    book.timers[type] = finishWork;
    book.actions[{type, ActionChoice::Upgrade}] = startUpgrade;
    book.actions[{type, ActionChoice::SkipTimer}] = skipWork;
}

Numbers Construction::numbersOf(const Item& item) {
    return numbersOfConstruction(item.type);
}

Numbers Construction::thisLevel(const Item& item) {
    return numbersOf(item)["levels"].at(item.nums.at("level") - 1);
}

Numbers Construction::nextLevel(const Item& item) {
    // The level counts from 1 and the rows from 0, so the level itself is the index of the next
    // row. With five rows, level 2 leads to index 2, and level 5 is held at index 4, its own row.
    const Numbers levels = numbersOf(item)["levels"];
    return levels.at(std::min(item.nums.at("level"), levels.size() - 1));
}

void Construction::startProduction(Turn& turn, Item& item, std::int64_t duration) {
    requireIdle(item);
    turn.startTimer(item, duration);
}

void Construction::takeProduct(Item& item) {
    require(hasFlag(item, READY));
    setFlag(item, READY, false);
}

} // namespace quintfell::rules
