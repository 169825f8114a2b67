#include "core/serialization/yaml.h"
#include "tests/support/log.h"
#include "world/boss/battle_plan.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(BattlePlan, CatsComeFromTheEdgeOfTheStage) {
    const BossConfig config;
    const BattlePlanner planner{config, {1000, 600}};
    for (const auto& [direction, spawn] : std::initializer_list<std::pair<Point, Point>>{{{0, -1}, {400, 600}},
                                                                                         {{1, 0}, {1000, 300}},
                                                                                         {{-2, 1}, {0, 500}},
                                                                                         {{-1, -1}, {100, 0}},
                                                                                         {{1, 1}, {700, 600}}})
        EXPECT_EQ(planner.spawnPoint({400, 300}, direction), spawn) << direction.x << " " << direction.y;
}

TEST(BattlePlan, EachCatArrivesWhenTheOneBeforeIsDoneAndTheFinisherIsTheLast) {
    Log log;
    const BossConfig config = BossConfig::read(Archive(readYaml(R"({fightersInterval: 5, fighterPathes: [
        {fromDir: {x: 1}},
        {fromDir: {x: -1}, toOffset: {x: -100}, fighterIdleVariators: [{}], fighterWalks: [{speed: 10}],
         strikes: [{fighterAnim: "20", bossAnim: "15", bossDelay: 8}],
         counterStrikes: [{bossAnim: "40", fighterAnim: "10", fighterDelay: 6}]}]})")));
    EXPECT_EQ(log.take().size(), 1u);
    const BattlePlanner planner{
        config, {1000, 600}, {405, 300}, [](std::string_view id) { return std::stoi(std::string(id)); }};
    const std::vector<MissionCatResult> cats(4, {.damageCaused = 10});

    const std::vector<FighterPlan> won = planner.plan(cats, 30);
    ASSERT_EQ(won.size(), 3u);
    EXPECT_EQ(won[0].walkFrames, 30);
    EXPECT_EQ(won[0].pause, 0);
    EXPECT_EQ(won[0].target, (Point{-100, 0})) << "beside the boss, wherever a resized stage puts him";
    // The second cat waits for the first one's walk, strike, counterstrike and interval (30 + 23 + 40 + 5), minus the
    // time of its own walk (30.5).
    EXPECT_EQ(won[1].pause, 67);
    EXPECT_TRUE(won[1].counterStrike);
    EXPECT_FALSE(won[2].counterStrike);
    EXPECT_TRUE(planner.plan(cats, 41).at(3).counterStrike);
}

} // namespace quintfell
