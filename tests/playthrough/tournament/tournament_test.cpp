/*
 * Plays the tournament through the screen. The tests put points into the sandbox's state, open the
 * ranking by tapping, let time pass and compare what is drawn with what the rules compute. Drawing
 * and rules don't change in the same moment, so the steps wait: for a text to appear, or for the
 * server's state to record that the ranking was seen. That record matters between two openings,
 * because the ranking shows only the change since it was last seen.
 */
#include "core/console/console_events.h"
#include "core/text/concat.h"
#include "game/tournament/tournament_manager.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/rules/themes/tournament/league.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

#include <algorithm>
#include <set>

namespace quintfell {

class Competing : public Playthrough {
protected:
    rules::League league() { return rules::leagueOf(player()); }

    void win(std::int32_t points) {
        arrange([points](rules::Turn& turn) { turn.points += points; });
    }

    void lookAtRanking() {
        tap("Tournament");
        see("Ends in");
    }

    // Waits for the target and returns its middle in stage units. If it is there twice, the one in the ranking counts,
    // which is drawn after the first three.
    Point middleOf(const Target& target) {
        Point middle;
        see({target.name, [&](const Sight& sight) {
                 Target::Nodes found = target.find(sight);
                 middle = found.empty() ? Point() : Sight::middleOf(*found.back());
                 return found;
             }});
        return middle;
    }

    // Returns the place in the player's row of the ranking, which is drawn after all others.
    std::string placeShown() {
        // The nodes are searched from the back, because the last "You" belongs to the player's own
        // row, and the text drawn just before it is the place. For the texts "9", "You" the
        // distance to rend() is 2, so "9" is returned. The distance is 0 if "You" isn't there and
        // 1 if no text comes before it, and both give an empty string.
        const Target::Nodes texts =
            sight().nodesThat([](const DisplayNode& node) { return !Sight::textOf(node).empty(); });
        const auto name = std::find_if(texts.rbegin(), texts.rend(),
                                       [](const DisplayNode* node) { return Sight::textOf(*node) == "You"; });
        return texts.rend() - name > 1 ? Sight::textOf(**std::next(name)) : "";
    }

    // The player's home keeps the score that was last seen as prevScore. Once it equals the
    // current score, reopening the ranking no longer shows the old gain.
    void waitUntilSeen() {
        waitUntil("the server's hearing that the ranking was seen", [&] {
            return player().home.the(HomeItemType::debug_tournamentController).nums.at("prevScore") == league().score;
        });
    }

    // Wins everything in the first room of a bot's home.
    void raid() {
        arrange([](rules::Turn& turn) {
            turn.player.luck = rules::Luck::WINS;
            rules::startRaid(turn, 7);
        });
        see(window("window_hud_raid"));
        // The loop runs over a copy, because each theft or attack may change the raid's items
        // while it goes on.
        for (const auto& [id, item] : std::map(player().raid.value().place.items)) {
            const bool isBox = item.type == rules::FISH_BOX && item.state == rules::ACTIVE;
            if (!isBox && (item.type != rules::HOST_CAT || HostCatState{item.num2} != HostCatState::Normal))
                continue;
            tap(widget(id));
            tap(isBox ? "Steal" : "Attack");
            // A field that hasn't begun the action yet is idle too and would end the wait below at
            // once, so a few frames pass first.
            frames(3);
            waitUntil("the end of the action", [&] { return world().view().raidField().isIdle(); });
        }
        tap("Leave");
        tap("End the raid");
        tap("Continue");
    }
};

TEST_F(Competing, PointsFromARaidMoveThePlayerUpTheList) {
    startGrown();
    lookAtRanking();
    see("Village League");
    see("Win 10 points to take part.");
    step("no place yet");
    back();
    raid();
    // rank() counts from zero, the places on the screen from one.
    const std::int32_t place = league().rank() + 1;
    ASSERT_GE(place, 1);
    ASSERT_LE(place, 7);

    lookAtRanking();
    std::set<std::string> placesSeen;
    // The place is read in each of the 90 rounds, since a place that is passed on the way up is
    // visible only for a moment.
    for (int frame = 0; frame < 90; ++frame) {
        placesSeen.insert(placeShown());
        frames();
        if (frame == 18)
            step("climbing", 33ms);
    }
    // The climb starts at 9, and no place may be skipped. If the player ends at 6, then 6, 7, 8
    // and 9 must have been shown, and the gain reads "+3".
    for (std::int32_t each = place; each <= 9; ++each)
        EXPECT_TRUE(placesSeen.contains(concat(each))) << each;
    see(concat("+", 9 - place));
    see(concat(league().score));
    see("Your place wins");
    waitUntilSeen();
    step("arrived");
}

TEST_F(Competing, WhoeverStandsLastSeesTheFirstThreeAndWhatTheyWin) {
    startGrown();
    lookAtRanking();
    see("The first three win");
    see("Juniper Moss");
    for (const char* amount : {"40", "8", "240"})
        see(amount);
    see("You");
}

TEST_F(Competing, TheRankingFollowsPointsThatComeWhileItIsOpenAndNeighboursWhoGained) {
    start();
    win(30);
    lookAtRanking();
    see("Garden League");
    waitUntilSeen();
    step("a place");
    const std::int32_t before = league().rank();
    tap(picture("ui_button_close"));
    seeNo("Ends in");

    // The player wins nothing in these minutes, so a higher rank number means that neighbours have
    // overtaken. The ranking then shows by how many places.
    pass(4min);
    ASSERT_GT(league().rank(), before);
    lookAtRanking();
    see(concat(before - league().rank()));
    step("overtaken", 3s);
    const double low = middleOf("You").y;

    // Together with the 30 points from the start this makes 1234567. Stage coordinates grow
    // downwards, so a smaller y afterwards means a higher row.
    win(1'234'537);
    see("1234567");
    waitUntilSeen();
    step("first");
    EXPECT_LT(middleOf("You").y, low);
    EXPECT_GT(middleOf(containing("Barnaby")).y, middleOf("You").y);
}

TEST_F(Competing, TheCupWaitsAtHomeIsSharedAndCollected) {
    startGrown();
    win(5000);
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_playerLevel).num1 = 10; });
    pass(7min);
    // Read before the cup is collected, since the counter must later show exactly 40 more.
    const std::int32_t coins = player().held("coins");
    step("a cup waits");
    EXPECT_FALSE(sees(window("window_tournament_cup")));

    tap("Tournament");
    see("1st place");
    see("Village League");
    step("cup", 2s);
    tap("Share");
    see(containing("We came 1st "));
    step("sharing");
    tap("Send");
    tap("Collect");
    // The counter has a coin icon of its own, so a second one means that a coin is in flight.
    waitUntil("the coins' flight to their counter", [&] {
        const Sight now = sight();
        return now.shown(picture("ui_icon_coin").in("window_hud_home").find(now)).size() == 2;
    });
    step("prizes on their way", 100ms);
    see(Target(concat(coins + 40)).in("window_hud_home"));

    lookAtRanking();
    see("Win 10 points to take part.");
    see("Golden League");
    step("the next league");
}

TEST_F(Competing, ATournamentEndsWhileItsScreenIsOpen) {
    start();
    win(120);
    lookAtRanking();
    pass(350s);
    step("last seconds");
    see("A cup for your cats!");
    see(containing(concat(league().rank() + 1)).in("window_tournament_cup"));
    step("cup", 2s);
    const std::int32_t fish = player().held("fish");
    tap("Collect");
    waitUntil("the prize", [&] { return player().held("fish") > fish; });

    tap("Tournament");
    see("The next one begins in");
    step("break");
    pass(25s);
    seeNo(window("window_tournament_break"));

    lookAtRanking();
    // Nothing was won since the break, so this tournament ends without leaving a cup.
    pass(345s);
    see("The tournament is over");
    EXPECT_EQ(world().tournament().cupOrNull(), nullptr) << "no points, no cup";
}

TEST_F(Competing, TheBackKeyLeadsHomeAlsoWhileTheRankMoves) {
    start();
    lookAtRanking();
    pass(2s);
    win(500);
    see("+500");
    back();
    see("Quest");
    seeNo("Ends in");
    // The window was closed while the gain was still shown, yet the server must hear that it was
    // seen. Otherwise "+500" would appear again at the next opening.
    waitUntilSeen();

    lookAtRanking();
    see("500");
    EXPECT_FALSE(sees("+500"));
    EvConsoleCommand::post("cheat tournamentController 1000");
    see("1000");
    start(); // ends the world in the middle of the script
    lookAtRanking();
    waitUntilSeen();
}

} // namespace quintfell
