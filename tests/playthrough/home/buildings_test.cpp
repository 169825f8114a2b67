#include "sandbox/rules/turn.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

class Buildings : public Playthrough {
protected:
    const Target incubator = widget(HomeItemType::debug_incubator);
    const Target factory = widget(HomeItemType::debug_toolFactory);
    const Target soulStorage = widget(HomeItemType::debug_souls);
};

TEST_F(Buildings, TheFactoryMakesATool) {
    startGrown();
    tap(factory);
    step("menu");
    EXPECT_FALSE(sees("Upgrade"));
    tap("Make a tool");
    step("recipes");
    tap(Target("Make").near("Sharp claws"));
    see(Target("2340").in("window_hud_home"));
    step("working");

    pass(25s);
    see(picture("field_wish_tool"));
    step("ready");
    tap(factory);
    see("+1");
    step("collected");
    EXPECT_EQ(player().held("claws"), 4);
}

TEST_F(Buildings, TheFactoryIsLockedForABeginner) {
    start();
    tap(factory);
    see(containing("when you reach level 3"));
    step("locked");
    tap("OK");
    seeNo(window("window_message_locked_feature"));
}

TEST_F(Buildings, AnUpgradeMakesRoomForSouls) {
    start();
    see("30/60");
    tap(soulStorage);
    step("menu");
    tap("Upgrade");
    see("Soul lantern, level 2");
    see("150");
    step("offer");
    tap(Target("Upgrade").in("window_upgrade"));
    seeNo(window("window_construction_menu"));
    see(containing("1").in("window_widget_timer"));
    step("upgrading");

    pass(20s);
    see("30/120");
    step("upgraded");
    EXPECT_EQ(player().held("fish"), 100);
}

TEST_F(Buildings, ARewardFindsRoomInAFullStorageWhichLeadsToItsUpgrade) {
    arrange([](rules::Turn& turn) {
        turn.home.the(HomeItemType::debug_questCollectFish).state = 2;
        turn.count("learn");
        turn.set("souls", 59);
    });
    start();
    EXPECT_FALSE(sees("Full"));
    tap("Quest");
    see(Target("×12").in("window_quest"));
    step("promised");
    tap("Collect");
    step("flying", 600ms);
    see("71/60");
    step("full");
    tap("Full");
    step("explained");
    tap("To the lantern");
    see(hintArrow());
    step("pointed at");
    tap(soulStorage);
    tap("Upgrade");
    tap(Target("Upgrade").in("window_upgrade"));
    pass(20s);
    see("71/120");
    seeNo("Full");
}

TEST_F(Buildings, AnUpgradeWaitsForTheLevel) {
    start();
    tap(incubator);
    step("menu");
    tap("Upgrade");
    see("Reach level 2 to upgrade");
    step("too early");
    EXPECT_FALSE(sees(Target("Upgrade").in("window_upgrade")));
}

TEST_F(Buildings, AnUpgradeIsRefusedForWantOfStarsAndFinishedWithCoins) {
    startGrown();
    const auto upgrade = [&] {
        tap(incubator);
        tap("Upgrade");
        step("offer");
        tap(Target("Upgrade").in("window_upgrade"));
    };
    arrange([](rules::Turn& turn) { turn.set("stars", 4); });
    upgrade();
    see("Not enough stars");
    EXPECT_EQ(player().held("fish"), 2400);
    tap("OK");

    arrange([](rules::Turn& turn) { turn.set("stars", 5); });
    upgrade();
    see(picture("ui_icon_clock").near(incubator));
    tap(incubator);
    step("skipping");
    tap("Finish now");
    step("upgraded");
    EXPECT_EQ(player().held("coins"), 175);

    tap(incubator);
    see("New cat");
    EXPECT_FALSE(sees("Upgrade")) << "there is no further level";
}

} // namespace quintfell
