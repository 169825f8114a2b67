// Neighbours and bots raid the player too. The journal lists the latest of these raids, each until the player has taken
// revenge. The gate's timer runs until the next one.

#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

constexpr std::int64_t BETWEEN_ENTRIES = 3'600'000; // an hour

Item& writeEntry(Turn& turn, std::uint64_t enemyId, std::int64_t time) {
    const std::vector<Item*> entries = turn.home.all(Type::debug_journalEntry);
    if (std::ssize(entries) >= numbers("journal.most").integer())
        turn.home.remove(*entries.front());
    Item& entry = turn.home.add(Type::debug_journalEntry);
    entry.num3 = time;
    entry.num4 = static_cast<std::int64_t>(enemyId);
    if (turn.home.all(JOURNAL_NEWS).empty())
        turn.home.add(JOURNAL_NEWS);
    return entry;
}

// Lets somebody raid the player's home. While the player is on a raid too, nothing is lost at home: the cats are away,
// and the fish must add up with the result of the player's raid.
void sufferRaid(Turn& turn) {
    const Numbers journal = numbers("journal");
    const Neighbour& neighbour = neighbours().at(turn.dice(static_cast<std::int32_t>(neighbours().size())));
    const std::int64_t ago = (turn.player.clock.at(turn.systemTime) - turn.now) / turn.player.clock.factor;
    Item& entry = writeEntry(turn, turn.happens(journal["botChance"].real()) ? 0 : neighbour.id, turn.systemTime - ago);
    if (turn.player.raid)
        return;

    const std::int32_t fish =
        std::min(turn.player.held("fish") / 100 * journal["theft.percent"].integer(), journal["theft.most"].integer());
    if (fish > 0 && turn.happens(journal["theft.chance"].real())) {
        turn.give({{"fish", -fish}});
        entry.nums["stolenFishBoxSize0"] = fish;
    }

    const std::vector<Item*> cats = healthyCats(turn);
    if (std::ssize(cats) > journal["injury.sparesCats"].integer() && turn.happens(journal["injury.chance"].real())) {
        setHealth(turn, *cats.back(), HomeCatState::Injured);
        entry.nums["killedCatLevel0"] = cats.back()->num1;
    }
}

void writePastRaids(Turn& turn) {
    for (std::int32_t hours = turn.player.isGrown ? numbers("journal.grownBeginsWith").integer() : 0; hours > 0;
         --hours)
        writeEntry(turn, neighbours().at(hours).id, turn.systemTime - hours * BETWEEN_ENTRIES).nums = {
            hours % 2 == 0 ? std::pair("killedCatLevel0", 3) : std::pair("stolenFishBoxSize0", 30)};
}

} // namespace

// The timer counts from the present, even if the last one ran out long ago. So there is only one raid while the player
// isn't logged in.
void spreadWord(Turn& turn) {
    Item& gate = turn.home.the(Type::debug_devGate);
    if (gate.timer)
        return;
    const std::int32_t least = numbers("journal.interval.least").integer();
    const std::int64_t wait = 1000 * (least + turn.dice(numbers("journal.interval.most").integer() - least + 1));
    gate.timer = {turn.player.clock.at(turn.systemTime) + wait, wait};
}

void addJournal(RuleBook& book) {
    book.describe(Type::debug_journalEntry, HomeItemClass::journalEntry);
    book.describe(JOURNAL_NEWS, HomeItemClass::hint).resource("style", "conf_hint_script_journal_news");
    book.moveIn.emplace_back("journal", writePastRaids);
    book.actions[{JOURNAL_NEWS, ActionChoice::Default}] = [](Turn& turn, Item& news, const Action&) {
        turn.home.remove(news);
    };
    book.timers[Type::debug_devGate] = [](Turn& turn, Item&) {
        sufferRaid(turn);
        spreadWord(turn);
    };
    book.cheats[Type::debug_journalEntry] = [](Turn& turn, std::int32_t) { sufferRaid(turn); };
    book.actions[{Type::debug_journalEntry, ActionChoice::Activate}] = [](Turn& turn, Item& entry, const Action&) {
        const auto enemyId = static_cast<std::uint64_t>(entry.num4);
        turn.home.remove(entry);
        startRaid(turn, enemyId);
    };
}

} // namespace quintfell::rules
