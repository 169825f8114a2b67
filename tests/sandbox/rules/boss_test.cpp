/*
 * Drives the boss fight through the player's own actions and reads the outcome from the notices
 * and from the home as shown. The cases start from the fixture's home, and `arrange` changes it
 * between actions. A fight spends energy and a boss that survives goes to rest, so the order of
 * the steps within a case matters.
 */
#include "sandbox/rules/themes/cats.h"
#include "tests/sandbox/rules/rules_fixture.h"

namespace quintfell::rules {

using BossRules = RulesTest;

TEST_F(BossRules, AFreshHomeBeatsTheFirstBossEvenWithoutLuckAndThenHasToGrow) {
    dice = [](std::int32_t) { return 0; };
    const std::int32_t hitPoints = the(debug_boss).num2();
    const std::int32_t fish = shown(debug_fish);
    ASSERT_EQ(act(debug_boss, Activate).at(0), BossDefeated);
    EXPECT_EQ(notices[0].arg1(), hitPoints);
    EXPECT_EQ(notices[0].args(2), shown(debug_fish) - fish);

    // Two points don't pay for a fight. Energy grows by one in 30 seconds, so the wait of 60
    // seconds makes it 4, which does.
    arrange([](Turn& turn) { turn.set("energy", 2); });
    EXPECT_EQ(act(debug_boss, Activate), Notices{NotEnoughEnergy});
    wait(60);

    EXPECT_EQ(act(debug_boss, Activate), Notices{BossSurvived});
    EXPECT_EQ(shown(debug_boss), 2);
    EXPECT_EQ(cat(3).num2(), static_cast<int>(HomeCatState::Injured));
    EXPECT_FALSE(is(debug_boss, "active"));
}

TEST_F(BossRules, EvenTheMightiestCatDoesNotFellTheBossAtOneBlow) {
    arrange([](Turn& turn) {
        for (Item* cat : healthyCats(turn))
            setHealth(turn, *cat, HomeCatState::Injured);
        addCat(turn, {.level = 10});
    });
    EXPECT_EQ(act(debug_boss, Activate), Notices{BossSurvived});
}

TEST_F(BossRules, ARestingBossIsLeftAloneUntilTimeOrCoinsWakeIt) {
    arrange([](Turn& turn) { turn.home.the(debug_boss).num1 = 30; });
    act(debug_boss, Activate);
    EXPECT_EQ(act(debug_boss, Activate), Notices{});
    EXPECT_EQ(shown(debug_energy), 7);
    wait(90);
    EXPECT_TRUE(is(debug_boss, "active"));
    // Takes none of the 30 coins, because the boss is awake already. Only a resting one has to be
    // paid for.
    act(debug_boss, SkipTimer);
    EXPECT_EQ(shown(debug_coins), 30);

    act(debug_boss, Activate);
    arrange([](Turn& turn) { turn.set("coins", 2); });
    EXPECT_EQ(act(debug_boss, SkipTimer), Notices{NotEnoughCoins});
    EXPECT_FALSE(is(debug_boss, "active"));
}

} // namespace quintfell::rules
