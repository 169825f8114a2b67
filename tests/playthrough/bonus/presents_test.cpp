#include "tests/playthrough/bonus/bonus_story.h"

namespace quintfell {

using Presents = BonusStory;

TEST_F(Presents, TheDailyBonusIsCollectedAndTheNextDayBringsAnother) {
    sandbox().game.surprises = {rules::Surprise::DAILY_BONUS};
    start();
    see("Day 7+");
    step("first_day");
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
    tap("Map");
    pass(2s);
    back();
    see(picture("ui_icon_done"));
    step("second_day");
    tap("Collect");
    seeHeld("stars", 7);
    seeHeld("fish", 350);
}

TEST_F(Presents, TheLastDayRepeats) {
    sandbox().game.surprises = {rules::Surprise::DAILY_BONUS};
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_dailyBonus).num1 = 6; });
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
    arrange([](rules::Turn& turn) {
        turn.count("cure");
        turn.set("exp", 15);
    });
    start();
    see("Daily bonus");
    back();
    tap("Quest");
    tap("Collect");
    see(containing("reached level 2"));
    see("+50");
    see(containing("5 coins and a star"));
    see(containing("incubator can be upgraded"));
    step("basket");
    EXPECT_EQ(player().held("fish"), 310);
    EXPECT_EQ(player().held("coins"), 35);
    EXPECT_EQ(player().held("stars"), 5);

    start();
    step("one_at_a_time");
    EXPECT_FALSE(sees("+50"));
    back();
    see(containing("reached level 2"));
    tap("Thank you!");
    seeHeld("fish", 360);
    EXPECT_EQ(player().home.the(HomeItemType::debug_playerLevel).num1, 2);

    start();
    tap("Collect");
    seeHeld("fish", 460);
    pass(1s);
    EXPECT_FALSE(sees("Thank you!"));
}

} // namespace quintfell
