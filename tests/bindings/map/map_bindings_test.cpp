/*
 * Checks how links and actions reach enemies on the map and follow a boss through its battle. Pins
 * and the boss are put into the world directly, and the locks of the boss screen and the boss are
 * taken by hand to stand for each stage.
 */
#include "game/map/boss_info.h"
#include "protocol/MsgClient.pb.h"
#include "servermodel/home/map_items.h"
#include "tests/bindings/world_stage.h"
#include "world/boss/boss_screen.h"
#include "world/map/map_screen.h"
#include "world/view.h"

namespace quintfell {

using MapBindings = WorldStage;

TEST_F(MapBindings, APinIsFoundByItsKey) {
    const char* attack = "{type: action/map, action: attack, key: '9'}";
    expectAnswers("link/mapenemy, key: '9'", {{"", "hide"}, {"parameter: user", ""}});
    // The link warns about the missing pin first, then the action reports that it has no target.
    EXPECT_EQ(run(attack), (Lines{"W [UILinkMapEnemy] cannot find enemy: 9", "E [MapAction] wrong attack target"}));

    users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 9, name: Nina}"));
    // The key of a pin is the user's id as text, so user 9 is found under '9'.
    world.view().mapScreen().pins().updateEnemies(std::vector<Ref<UserDescription>>{users.touchUser(9)});
    expectAnswers("link/mapenemy, key: '9'", {{"", "show"}});
    expectAnswers("link/user, parameter: fullname",
                  {{"userLinks: [{type: link/mapenemy, key: '9', parameter: user}]", "'Nina'"}});
}

TEST_F(MapBindings, TheBossIsReadyFoughtAndBeaten) {
    expectAnswers("link/boss", {{"parameter: isReady", "hide"}});
    const auto boss = items.make<Boss>("{id: 4}", "{active: true}");
    world.boss().updateBoss(*boss);
    expectAnswers("link/boss", {{"parameter: isReady", "show"}, {"parameter: isAttacked", "hide"}});
    EXPECT_EQ(run("{type: action/boss, action: attack}"), Lines{"who: 7 item: 4 choice: 1"});

    BossScreen& lair = world.view().bossScreen();
    lair.attackedLock().lock();
    expectAnswers("link/boss", {{"parameter: isAttacked", "show"}, {"parameter: isInBattle", "hide"}});
    world.boss().battleLock().lock();
    // Acknowledging settles the first attack, so it is the battle lock that keeps the second one
    // from being sent.
    boss->acknowledgeUpdate();
    EXPECT_EQ(run("{type: action/boss, action: attack}"), Lines{}) << "a hasty tap must not pay for a second battle";
    expectAnswers("link/boss", {{"parameter: isInBattle", "show"}, {"parameter: isShowingResult", "hide"}});
    lair.resultLock().lock();
    expectAnswers("link/boss", {{"parameter: isShowingResult", "show"}});
}

} // namespace quintfell
