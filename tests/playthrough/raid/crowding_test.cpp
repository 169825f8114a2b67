/*
 * Fills the windows that show other players with very long names and very large numbers, and has
 * expectRoomFor examine each of them. A story starts with a rich player, opens a window, renames
 * the neighbours and measures, mostly once with the long name and once with the endless one. The
 * window has to be open before the renaming, because renameNeighbours waits until the new name is
 * on the screen.
 */
#include "core/text/concat.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/rules/themes/tournament/league.h"
#include "tests/playthrough/frame/crowded_story.h"

#include <algorithm>

namespace quintfell {

// Long names and numbers of seven to ten digits, wherever other players and their scores are shown.
class Crowding : public CrowdedStory {
protected:
    static constexpr std::int32_t MILLIONS = 8'888'888;
    // Ten digits that still fit a signed 32-bit number, whose limit is 2,147,483,647. Subtracting
    // up to 299 for the ranking keeps all ten digits.
    static constexpr std::int32_t BILLIONS = 2'000'000'000;
    static constexpr const char* LONG_NAME = "Wilhelmina Marigold Butterworth-Hollow";
    static constexpr const char* ENDLESS_NAME =
        "Her Grace Wilhelmina Marigold Butterworth-Hollow, Keeper of the Nine Baskets";

    void startRich() {
        startGrown();
        arrange([](rules::Turn& turn) {
            turn.set("fish", MILLIONS);
            turn.set("coins", MILLIONS);
        });
    }

    // Sends each neighbour's new name and a level of three digits as the server would, then waits
    // until the name can be found. Called with no neighbour in view, it would wait in vain.
    void renameNeighbours(const std::string& name = LONG_NAME) {
        arrange([&](rules::Turn& turn) {
            for (const rules::Neighbour& neighbour : rules::neighbours()) {
                MsgClient::UserInfo info;
                info.set_user_id(neighbour.id);
                info.set_name(name);
                MsgShared::Variant& level = *info.add_additional();
                level.set_id("level");
                level.add_num(128);
                turn.send(info);
            }
        });
        waitUntil(name, [&] { return !Target(name).find(sight()).empty(); });
    }
};

TEST_F(Crowding, TheJournalAndTheRichestRaidHaveRoom) {
    startRich();
    arrange([](rules::Turn& turn) {
        for (rules::Item* entry : turn.home.all(HomeItemType::debug_journalEntry))
            entry->nums = {{"killedCatLevel0", 1}, {"stolenFishBoxSize0", MILLIONS}};
    });
    // Starts again so that the game begins with the rewritten entries.
    startGrown();
    tap("Journal");
    pass(1s);
    renameNeighbours();
    expectRoomFor("window_journal");
    renameNeighbours(ENDLESS_NAME);
    expectRoomFor("window_journal");

    arrange([](rules::Turn& turn) { turn.set("net", MILLIONS); });
    tap("Revenge");
    see("Leave");
    expectRoomFor("window_hud_raid");
    const auto& items = player().raid.value().place.items;
    // The items are pairs of id and item: the search compares the item's type, and the id found
    // names the widget. The place must hold at least one box.
    tap(widget(std::ranges::find(items, rules::FISH_BOX, [](const auto& each) { return each.second.type; })->first));
    expectRoomFor("window_theft");

    arrange([](rules::Turn& turn) {
        rules::Raid& raid = *turn.player.raid;
        // Tops the visitors up to twelve, all standing for the same cat at home, so that the
        // result has a full row to show.
        while (raid.place.all(rules::VISITOR_CAT).size() < 12)
            raid.place.add(rules::VISITOR_CAT).hidden = {{"homeId", rules::healthyCats(turn).front()->id}};
        raid.loot = {{"fish", BILLIONS}, {"souls", BILLIONS}, {"coins", BILLIONS}, {"cat", -5}};
        raid.extras = {{"smelling_salts", 1}, {"stars", 12}, {"thimble", 1}};
        raid.points = MILLIONS;
        raid.exp = 20;
        // Closing comes last, because the loot, extras and points above have to be in place when
        // the raid ends.
        rules::closeRaid(turn, RaidCloseReason::Finished);
    });
    see("The raid is over");
    expectRoomFor("window_raid_result");
}

TEST_F(Crowding, TheMapAndTheStrongestBossHaveRoom) {
    startRich();
    // Far beyond the cats' strength, so the battle is sure to end with the boss surviving, and its
    // numbers are long.
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_boss).num1 = 50'000; });
    tap("Map");
    // The neighbours have to be on the map before they are renamed.
    see("Juniper Moss");
    renameNeighbours();
    expectRoomFor("window_hud_map");
    renameNeighbours(ENDLESS_NAME);
    expectRoomFor("window_map_enemy_pin");
    tap("Challenge");
    expectRoomFor("window_hud_boss");
    tap("Attack!");
    pass(4s);
    see("Swept away!");
    expectRoomFor("window_boss_survived");
}

TEST_F(Crowding, AFriendKeepsToOneRow) {
    startRich();
    tap("Friends");
    see("Juniper Moss");
    renameNeighbours(concat(ENDLESS_NAME, " and of the Pond behind the Old Mill"));
    expectRoomFor("window_friends");
}

TEST_F(Crowding, ATournamentOfThousandsHasRoom) {
    constexpr std::int32_t RANK = 1887;
    startRich();
    arrange([](rules::Turn& turn) { turn.points += MILLIONS; });
    tap("Tournament");
    see("Juniper Moss");
    pass(3s);
    renameNeighbours();
    arrange([](rules::Turn& turn) {
        const rules::League league = rules::leagueOf(turn.player);
        MsgTournamentShared::NeighborsUpdate ranking;
        ranking.set_index(league.index);
        ranking.set_league(league.league);
        for (int at = 0; at < 300; ++at) {
            MsgTournamentShared::TournamentPlayerProto& row = *ranking.add_neighbor();
            // Goes round the neighbours again and again to fill 300 rows, so the same few long
            // names stand in every part of the list.
            row.set_user_id(rules::neighbours()[at % rules::neighbours().size()].id);
            row.set_score(BILLIONS - at);
            // Positions run from 1787 to 2086, which puts the player's own rank of 1887 at the row
            // with index 100.
            row.set_zero_based_position(RANK - 100 + at);
        }
        turn.send(ranking);
        rules::Item& controller = turn.home.the(HomeItemType::debug_tournamentController);
        controller.nums["curRank"] = RANK;
        controller.nums["curPop"] = 20'000;
    });
    // Closes and reopens the window, so that it is built with the ranking just sent.
    back();
    tap("Tournament");
    pass(3s);
    // Positions count from zero and are shown from one: the row with index 101 has position 1888
    // and reads 1889.
    see("1889");
    expectRoomFor("window_tournament");
    renameNeighbours(ENDLESS_NAME);
    expectRoomFor("window_tournament");
}

} // namespace quintfell
