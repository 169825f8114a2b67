/*
 * Plays through the windows that give the player something: the daily bonus, the basket of a new
 * level and other presents. Calling start() again enters the game anew while the server keeps the
 * player's state. This shows that a present left uncollected is offered again and a collected one
 * is not. The amounts build on those of a fresh home, so each expected number follows from the
 * gifts before it.
 */
#include "core/console/console_events.h"
#include "core/text/concat.h"
#include "tests/playthrough/bonus/bonus_story.h"

#include <set>

namespace quintfell {

using Presents = BonusStory;

TEST_F(Presents, TheDailyBonusIsCollectedAndTheNextDayBringsAnother) {
    sandbox().game.surprises = {rules::Surprise::DAILY_BONUS};
    start();
    see("Day 7+");
    step("first_day");
    // Closing the window without collecting gives nothing, so the fish stay at 250 and the next
    // start offers the bonus again.
    back();
    seeNo("Daily bonus");
    seeHeld("fish", 250);

    start();
    tap("Collect");
    seeHeld("fish", 350);
    start();
    pass(1s);
    EXPECT_FALSE(sees("Daily bonus"));

    pass(5min);
    // Going to the map and back gives the bonus an occasion to appear without a new start.
    tap("Map");
    pass(2s);
    back();
    see(picture("ui_icon_done"));
    step("second_day");
    tap("Collect");
    // The second day adds 3 stars to the 4 of a fresh home and leaves the fish alone.
    seeHeld("stars", 7);
    seeHeld("fish", 350);
}

TEST_F(Presents, TheLastDayRepeats) {
    sandbox().game.surprises = {rules::Surprise::DAILY_BONUS};
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_dailyBonus).num1 = 6; });
    // Each round brings 25 coins: 30 + 25 = 55, then 55 + 25 = 80.
    for (const int coins : {55, 80}) {
        start();
        step("last_day");
        tap("Collect");
        seeHeld("coins", coins);
        pass(5min);
    }
}

TEST_F(Presents, ANewLevelBringsABasketThatIsClaimedOnceHoweverItsWindowEnds) {
    sandbox().game.surprises = {rules::Surprise::BONUS_BOXES, rules::Surprise::DAILY_BONUS};
    // Prepares a quest that can be collected and enough experience for its reward to bring level
    // 2.
    arrange([](rules::Turn& turn) {
        turn.count("cure");
        turn.set("exp", 15);
    });
    start();
    see("Daily bonus");
    back();
    tap("Quest");
    tap("Collect");
    step("rewards fly to their counters", 800ms);
    // The basket's window must wait until the rewards have reached their counters.
    EXPECT_FALSE(sees(containing("reached level 2")));
    see(containing("reached level 2"));
    see("×50");
    step("basket");
    // The quest has brought 60 fish. The 50 of the basket are not in yet, although its window is
    // open.
    EXPECT_EQ(player().held("fish"), 310);
    EXPECT_EQ(player().held("coins"), 35);
    EXPECT_EQ(player().held("stars"), 5);

    // Starting anew leaves the basket unclaimed. It has to come back, but only after the window of
    // the daily bonus is closed.
    start();
    step("one_at_a_time");
    EXPECT_FALSE(sees("×50"));
    back();
    see(containing("reached level 2"));
    tap("Thank you!");
    seeHeld("fish", 360);
    EXPECT_EQ(player().home.the(HomeItemType::debug_playerLevel).num1, 2);

    start();
    tap("Collect");
    // Only the daily 100 is added to the 360, so the basket wasn't given twice.
    seeHeld("fish", 460);
    pass(1s);
    EXPECT_FALSE(sees("Thank you!"));
}

TEST_F(Presents, TheWindowOfANewLevelNamesWhatTheServerGivesAndOpensThen) {
    const rules::Numbers buildings = rules::numbers("constructions");
    const auto upgradeLevel = [&](const char* building, int upgrade) {
        // The entry at 1 belongs to the upgrade to level 2, the entry at 2 to that to level 3.
        return buildings[building]["levels"].at(upgrade)["upgrade.playerLevel"].integer();
    };
    // The levels are read from the game's numbers, so the test follows when those change.
    const std::pair<const char*, std::set<int>> openings[] = {
        {"incubator can be upgraded", {upgradeLevel("incubator", 1)}},
        {"incubator can reach level 3", {upgradeLevel("incubator", 2)}},
        {"workshop is open", {buildings["toolFactory.playerLevel"].integer()}},
        {"lantern can reach level 3", {upgradeLevel("souls", 2)}},
    };
    const rules::Numbers reward = rules::numbers("levels.reward");
    // The window is expected to say "a star" in words, which is only right for exactly one.
    EXPECT_EQ(reward["stars"].integer(), 1);
    start();
    for (int level = 2; level <= 6; ++level) {
        arrange([=](rules::Turn& turn) { turn.home.the(HomeItemType::debug_playerLevel).num1 = level; });
        // Opens the window by a console command, so no basket is needed for each level.
        EvConsoleCommand::post("window window_new_level");
        see(containing(concat("reached level ", level, "!")));
        see(containing(concat("brings ", reward["coins"].integer(), " coins and a star")));
        for (const auto& [words, levels] : openings)
            EXPECT_EQ(sees(containing(words)), levels.contains(level)) << level << ": " << words;
        tap("Thank you!");
        seeNo("Thank you!");
    }
}

TEST_F(Presents, AnyOtherPresentSaysWhatItIsAndNothingOfALevel) {
    start();
    arrange([](rules::Turn& turn) {
        rules::Item& box = turn.home.add(HomeItemType::debug_facebookLinkBonus);
        // The first number holds the kind of goods and the second the amount.
        box.num1 = rules::packedTypeOf("tonic");
        box.num2 = 2;
    });
    see("Tonic");
    see("×2");
    step("present");
    EXPECT_FALSE(sees(containing("level")));
    tap("Thank you!");
    // The present adds 2 to the one tonic held before. Claiming goes through the server, so the
    // test waits for it.
    waitUntil("it is claimed", [&] { return player().held("tonic") == 3; });
}

TEST_F(Presents, APresentOfUnknownGoodsNamesNoAmount) {
    start();
    expectComplaint("style not found");
    // Without the first number no goods can be found for the present. The amount of 2 must then
    // not be shown either.
    arrange([](rules::Turn& turn) { turn.home.add(HomeItemType::debug_facebookLinkBonus).num2 = 2; });
    see("A present!");
    step("unknown_present");
    EXPECT_FALSE(sees(containing("×")));
}

} // namespace quintfell
