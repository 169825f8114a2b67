/*
 * Plays the map and the battles with the boss as a player would, by tapping what is drawn and
 * looking for texts and pictures, then compares the player's holdings. The fixture's helpers carry
 * a story from home to the map and into a battle, so the game must be started before the map is
 * opened, and the map before the boss is attacked. State that would take long to reach, such as a
 * high boss level or empty energy, is written straight into the rules through arrange.
 */
#include "display/root/root.h"
#include "game/map/boss_info.h"
#include "platform/window/synthetic_input.h"
#include "platform/window/window.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "resources/res_pack_manager.h"
#include "sandbox/rules/themes/cats.h"
#include "servermodel/users/user_description.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"
#include "world/map/map_screen.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

class OnTheMap : public Playthrough {
protected:
    // Looks for the player's own pin after the tap, so a story goes on only when the map is really
    // there. Passing here on gives both steps the caller's place instead of a line in this helper.
    void openTheMap(Here here = Here::current()) {
        tap(picture("ui_icon_map"), here);
        see(Target("You").in("window_map_player_pin"), here);
    }

    // Needs the map with the boss's button on it. It returns as soon as the attack button is gone,
    // while the battle is still being played, so the outcome is left for the story to await.
    void attackTheBoss(Here here = Here::current()) {
        tap("Challenge", here);
        tap("Attack!", here);
        seeNo("Attack!", here);
    }

    void setBossLevel(int level) {
        arrange([level](rules::Turn& turn) { turn.home.the(HomeItemType::debug_boss).num1 = level; });
    }

    // Reads the level from the map screen and not from the item that setBossLevel writes, so it
    // tells what the player is shown.
    int shownBossLevel() { return world().view().mapScreen().bossLevel(); }
};

TEST_F(OnTheMap, OpponentsLiveAlongTheRoadAndTheBossWaitsAtItsEnd) {
    start();
    step("home");
    ResPackManager::disposePack(*ResPackManager::findPack("map1")); // an earlier story may have loaded it
    // Files are held back before the map opens, so openTheMap has to succeed while they are still
    // missing. The opponents are looked for after the delivery.
    holdFiles();
    openTheMap();
    deliverFiles();
    see("Hazel Pennywhistle");
    // Counting starts at zero, so this is the sixth cottage.
    see(picture("map_cottage").nth(5));
    see("Challenge");
    step("map");

    tap("Home");
    see(widget(HomeItemType::debug_incubator));
    seeNo("Challenge");
}

TEST_F(OnTheMap, PeopleOfLongNamesLiveSideBySide) {
    // Two pins count as apart when they differ by at least this width or at least this height.
    constexpr Size COTTAGE{144, 140};
    setBossLevel(2);
    start();
    openTheMap();
    see(picture("map_cottage").nth(5));
    MsgClient::UserInfo info;
    info.set_name("Bartholomew Quillfeather-Smythe");
    for (const Ref<UserDescription>& enemy : world().matching().enemyList())
        enemy->updateFromUserInfo(info);
    step("long names");
    std::vector<Point> places;
    for (const DisplayNode* pin : window("window_map_enemy_pin").find(sight()))
        places.push_back(pin->localToGlobal());
    // Without this check, an empty list would pass the comparison of pairs below.
    ASSERT_EQ(places.size(), 6u);
    // The inner loop stops at the outer one's place, so each pair is compared once, which makes 15
    // pairs of 6 pins. Pins 80 apart across and 150 apart down pass, because 150 reaches the
    // height of 140.
    for (auto one = places.begin(); one != places.end(); ++one)
        for (auto other = places.begin(); other != one; ++other)
            EXPECT_TRUE(std::abs(one->x - other->x) >= COTTAGE.width || std::abs(one->y - other->y) >= COTTAGE.height);
}

TEST_F(OnTheMap, TheLandFillsAnUprightPhone) {
    Window::instance().show({540, 1200});
    start();
    openTheMap();
    step("upright");
    const Bitmap screen = root().getBlurredScreenShot(0, 1);
    // Samples a point near each corner, the upper two 80 below the edge. In a picture 540 wide, x
    // is 4 and 535.
    for (const int x : {4, screen.width - 5})
        for (const int y : {80, screen.height - 5})
            EXPECT_GT(screen.at(x, y)[1], 100) << x << ", " << y;
}

TEST_F(OnTheMap, TheCatsWinAndHopOn) {
    start();
    openTheMap();
    tap("Challenge");
    see("50/50");
    step("lair");
    tap("Attack!");
    step("walking");
    step("arriving");
    seeNo("50/50");
    step("striking");
    see("0/50");
    step("falling");
    see("The Baron gives up!");
    see("+80");
    step("victory");

    tap("After him!");
    see("You");
    step("hopping");
    // This looks at the present moment: the button must still be absent while the map moves on,
    // and is awaited two lines below.
    EXPECT_FALSE(sees("Challenge"));
    step("scrolling");
    see("Challenge");
    see(picture("map_cottage").nth(5));
    step("next");
    EXPECT_EQ(shownBossLevel(), 2);
    see(Target(std::to_string(player().held("fish"))).in("window_hud_map"));
    // A battle costs 3 energy, so 7 of 10 are left.
    see(Target("7/10").in("window_hud_map"));

    tap("Challenge");
    see("75/75");
    see("Attack!");
}

TEST_F(OnTheMap, TheCatsLoseAndCoinsEndTheRestOfTheBoss) {
    setBossLevel(5);
    start();
    openTheMap();
    attackTheBoss();
    seeNo("180/180");
    see("Swept away!");
    step("survived");

    tap("To the map");
    see("Wake");
    step("resting");
    EXPECT_FALSE(sees("Challenge"));
    tap("Wake");
    see(Target("27").in("window_hud_map"));
    EXPECT_EQ(player().held("coins"), 27);
    tap("Challenge");
    // After the rest the boss is back at full health and at the same level, so a lost battle
    // leaves no damage behind.
    see("180/180");
    EXPECT_EQ(shownBossLevel(), 5);
}

TEST_F(OnTheMap, TheBossTakesEnergyAndHealthyCats) {
    arrange([](rules::Turn& turn) {
        turn.set("energy", 1);
        for (rules::Item* cat : rules::healthyCats(turn))
            rules::setHealth(turn, *cat, HomeCatState::InComa);
    });
    start();
    openTheMap();
    tap("Challenge");
    see(window("window_message_not_enough_energy"));
    step("no energy");
    tap("Fill up");
    see(Target("10/10").in("window_hud_map"));

    tap("Challenge");
    tap("Attack!");
    see(window("window_message_no_army"));
    step("no cats");
    // The energy is still what the refill gave, so an attack refused for want of cats costs
    // nothing.
    EXPECT_EQ(player().held("energy"), 10);
}

TEST_F(OnTheMap, TheBackKeyLeadsHomeStepByStepButNotOutOfABattle) {
    start();
    openTheMap();
    attackTheBoss();
    back();
    see("The Baron gives up!");
    // The key was pressed during the battle. Waiting here shows that the press isn't kept and used
    // later to close the result.
    pass(2s);
    EXPECT_TRUE(sees("The Baron gives up!"));
    back();
    see("Challenge");
    back();
    see(widget(HomeItemType::debug_incubator));
}

TEST_F(OnTheMap, HastyTapsPayForOneBattle) {
    start();
    openTheMap();
    // The first round meets the boss as the game starts with it and is won. The end of each round
    // sets level 5, so the other two are lost, with taps one and then two frames apart.
    for (const auto& [framesApart, result] : {std::pair{1, "After him!"}, {1, "To the map"}, {2, "To the map"}}) {
        arrange([](rules::Turn& turn) { turn.set("energy", 10); });
        tap("Challenge");
        // The place is taken once, before the first tap, because later taps must land there even
        // if the button has gone. It is scaled because the input is pressed directly and not
        // through tap.
        const Point button = placeOf("Attack!") * root().getScale();
        for (int taps = 0; taps < 4; ++taps) {
            SyntheticInput::press(button);
            SyntheticInput::release(button);
            frames(framesApart);
        }
        tap(result);
        EXPECT_EQ(player().held("energy"), 7);
        arrange([](rules::Turn& turn) {
            rules::Item& boss = turn.home.the(HomeItemType::debug_boss);
            boss.num1 = 5;
            // Ends the rest that follows a lost battle, so the next round can challenge at once.
            boss.timer.reset();
        });
    }
}

TEST_F(OnTheMap, LeavingWaitsForOneBattleOfTwo) {
    start();
    openTheMap();
    attackTheBoss();
    // Without the lock, a second attack can be sent, as if it was requested before the battle began.
    IntLock& battle = world().boss().battleLock();
    battle.unlock();
    world().boss().attack();
    battle.lock();
    pass(1s);
    // Two battles at 3 energy each leave 4 of 10, which proves that the second attack was accepted
    // before the story tries to leave.
    ASSERT_EQ(player().held("energy"), 4);
    world().view().leave(View::Screen::BOSS);
    waitUntil("the map", [this] { return world().currentScreen() == "map"; });
}

TEST_F(OnTheMap, ARaidedOpponentLeavesTheMap) {
    start();
    openTheMap();
    tap("Hazel Pennywhistle");
    waitUntil("the raid", [this] { return world().currentScreen() == "raid"; });
    world().leaveRaid(RaidCloseReason::ByUI);
    tap("Continue");
    see("Challenge");
    EXPECT_FALSE(sees("Hazel Pennywhistle"));
}

TEST_F(OnTheMap, AnOpponentMayLeaveWhileTheMapIsShownAndAnErrorOfMatchingTakesNobody) {
    expectComplaint("[MatchingServiceState] got error");
    start();
    openTheMap();
    see("Hazel Pennywhistle");
    arrange([](rules::Turn& turn) { turn.send(MsgMatchingShared::MatchingError()); });
    // Gives the error time to arrive. Without the pause, the name would be found before anything
    // could have removed it.
    pass(1s);
    see("Hazel Pennywhistle");

    // The ids are gathered first, since the list may change once the notifications arrive.
    std::vector<UserId> all;
    for (const Ref<UserDescription>& enemy : world().matching().enemyList())
        all.push_back(enemy->id());
    arrange([&](rules::Turn& turn) {
        for (const UserId id : all)
            turn.home.notify(HomeNotificationType::RaidSpent, {.arg5 = id});
    });
    seeNo("Hazel Pennywhistle");
    pass(1min);
    // The opponents were all spent, so the cottages seen now belong to newcomers; five are enough.
    see(picture("map_cottage").nth(4));
}

TEST_F(OnTheMap, TheGameMayEndInTheMiddleOfABattle) {
    start();
    openTheMap();
    attackTheBoss();
    seeNo("50/50");
    // Starts anew before the result is shown. The boss is at level 2 afterwards, so the victory
    // had already been counted.
    start();
    openTheMap();
    see("Challenge");
    EXPECT_EQ(shownBossLevel(), 2);
}

} // namespace quintfell
