#include "game/game_process_list.h"
#include "game/map/boss_info.h"
#include "game/results/mission_result_data.h"
#include "game/results/mission_result_manager.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "servermodel/config/gamec.h"
#include "tests/agents/home_stage.h"
#include "world/boss/boss_screen.h"
#include "world/map/map_screen.h"
#include "world/view.h"

namespace quintfell {

namespace {

class HomeMap : public HomeStage {
protected:
    HomeMap() {
        world->gamec().applySharedConfig(
            *testMessage<MsgConfig::SharedConfig>("cat_grade: [{min_level: 1, max_level: 3}]"));
        send({"{id: 1, type: 1, num1: 1}", "{id: 2, type: 1, num1: 2}"});
    }

    BossScreen& lair() { return world->view().bossScreen(); }
    MatchingController& matching() { return world->matching(); }
    int hitPoints() { return world->statsList().getLocalValue("boss/current_hp"); }
    std::size_t figuresInTheLair() {
        return world->view().layer(View::Layer::BOSS).children()[0]->children()[1]->children().size() - 1; // the boss
    }

    void offer(std::string_view ids) {
        matching().applyResult(*testMessage<MsgMatchingShared::MatchingResult>(concat("entries: [", ids, "]")));
    }

    std::ptrdiff_t requests() { return std::ranges::count(sent.take(), "limit: 4"); }
};

TEST_F(HomeMap, ABattleWaitsForTheLairAndItsWinnerStaysUntilThatIsLeft) {
    notify("notification_type: 13, arg1: 50, arg2: 7, args: [1, 3, 100, 0, 1, 20, 0, 9, 5, 0, 2, 30, 0, 8]");
    EXPECT_EQ(complaints(),
              (Lines{"W [HomeNotificationHandler] fighter not found: 9", "W [HomeNotificationHandler] corrupted"}));
    play(100);
    EXPECT_TRUE(world->boss().battleLock().isLocked());

    lair().activate();
    play(100);
    EXPECT_EQ(hitPoints(), 0);
    EXPECT_EQ(figuresInTheLair(), 1u);
    EXPECT_TRUE(world->boss().battleLock().isFree());
    EXPECT_EQ(openWindows(), "test_menu");
    const MissionResultData& result = *world->missionResult().currentOrNull();
    EXPECT_EQ(result.playerExp(), 7);
    EXPECT_EQ(result.mainReward().at(0).num(), 100);
    EXPECT_EQ(result.cats().size(), 2u);

    lair().deactivate();
    EXPECT_EQ(openWindows(), "");
    EXPECT_EQ(figuresInTheLair(), 0u);
    EXPECT_TRUE(lair().attackedLock().isFree() && lair().resultLock().isFree());
}

TEST_F(HomeMap, AResultWindowThatIsMissingHoldsNoLaterBattleUp) {
    lair().activate();
    notify("notification_type: 14, arg1: 50, args: [1, 20, 2, 10]");
    notify("notification_type: 14, arg1: 60, args: [1, 5]");
    play(200);
    EXPECT_EQ(hitPoints(), 55);
    EXPECT_EQ(figuresInTheLair(), 0u);
    EXPECT_EQ(world->missionResult().currentOrNull()->cats().size(), 1u);
    EXPECT_TRUE(world->boss().battleLock().isFree());
}

TEST_F(HomeMap, TheRestOfTheBossIsAProcessWhileItsItemIsThere) {
    send({"{id: 5, type: 12, num1: 3, num2: 80, timeTo: 9000, coinsToSkipTimer: 4}"});
    EXPECT_EQ(world->gameProcesses().find("process/boss_cooldown")->boostPriceCoins(), 4);
    world->boss().attack();
    EXPECT_EQ(sent.take(), Lines{});

    send({}, "deleted: [5]");
    EXPECT_FALSE(world->gameProcesses().find("process/boss_cooldown"));
    EXPECT_EQ(world->boss().level(), 1);
    EXPECT_EQ(world->view().mapScreen().bossLevel(), 3);
}

TEST_F(HomeMap, HastyAttacksOnTheBossCountOnceButOneAfterARefusalIsSent) {
    describeType(HomeItemClass::boss, "active: true");
    send({"{id: 5, type: 12}"});
    for (const auto refusal : {HomeNotificationType::NoArmyForBossAttack, HomeNotificationType::NotEnoughEnergy}) {
        world->boss().attack();
        world->boss().attack();
        EXPECT_EQ(sent.take().size(), 1u);
        notify(concat("notification_type: ", static_cast<int>(refusal)));
    }
}

TEST_F(HomeMap, BotsFillTheListOfOpponentsAndTheRaidedLeaveIt) {
    offer("1001, 1002, 1001");
    offer("1003, 1002");
    std::string kinds;
    for (const Ref<UserDescription>& enemy : matching().enemyList())
        kinds += enemy->isBot() ? "bot " : concat(enemy->id(), " ");
    EXPECT_EQ(kinds, "1001 1002 bot bot 1003 ");

    notify("notification_type: 22, arg5: 1002");
    notify("notification_type: 22, arg1: 1003");
    notify("notification_type: 22, arg1: 1001, arg5: 0");
    EXPECT_EQ(matching().enemyList().size(), 3u);
    EXPECT_TRUE(world->view().mapScreen().pins().findEnemyByKey("1001"));
    EXPECT_FALSE(world->view().mapScreen().pins().findEnemyByKey("1002"));
}

TEST_F(HomeMap, AShortListIsAskedForOnceAtATime) {
    describe("conf_matching",
             "{enemiesLimit: 4, prefetchOnMatchesNum: 4, requestTimeoutMillis: 1000, updateThresholdMillis: 2000}");
    int changes = 0;
    const Subscription observer = matching().changed().addObserver([&] { ++changes; });
    play(30);
    EXPECT_EQ(requests(), 1);
    EXPECT_TRUE(matching().isLoading());
    EXPECT_EQ(changes, 1);
    play(5);
    EXPECT_EQ(requests(), 1) << "after the time-out";
    matching().applyError();
    play();
    EXPECT_EQ(requests(), 1) << "after an error";

    offer("1001");
    matching().disposeEnemy(1001);
    play(60);
    EXPECT_EQ(requests(), 0);
    EXPECT_FALSE(matching().isLoading());
    play(5);
    EXPECT_EQ(requests(), 1) << "after the threshold";
}

} // namespace

} // namespace quintfell
