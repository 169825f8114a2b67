#include "core/random/random.h"
#include "tests/support/ui_stage.h"
#include "world/map/map_screen.h"

#include <numeric>
#include <set>

namespace quintfell {

namespace {

// Each level is 250 to the right of the last and 100 above it. Opponents have 3 x 2 cells of 100 x 100, far from the
// player and the boss.
constexpr std::string_view PLAIN_MAP = R"({tiles: [{res: grass, weight: [50, 50]}, {res: pond, weight: [50, 50]}],
    tileSize: {x: 128, y: 50}, resolution: {x: 1000, y: 500}, sectorSize: {x: 5, y: 4},
    playerSector: {x: 10, y: 80}, bossSector: {x: 35, y: 60}, enemiesSector: {x: 50, y: 0, width: 30, height: 40},
    enemiesGridSize: {x: 3, y: 2}, enemyPinBounds: {x: -20, y: -40, width: 40, height: 40},
    playerPinBounds: {width: 10, height: 10}, bossPinBounds: {width: 10, height: 10},
    framesPerJump: 4, jumpWidth: 1000, jumpHeight: 10, scrollFrames: 20})";

Value plainMapWith(std::string_view changes) {
    ValueMap map = readYaml(PLAIN_MAP).map();
    const Value changed = readYaml(changes);
    for (const auto& [key, value] : changed.map())
        map.set(key, value);
    return map;
}

MapConfig mapConfigWith(std::string_view changes = "{}") {
    return MapConfig::read(Archive(plainMapWith(changes)));
}

TEST(MapTiles, WeightsMoveWithTheLevelAndTheEarlierTileWinsATie) {
    const auto picked = [](std::string_view tiles, int level) {
        const MapConfig config = mapConfigWith(concat("{maxLevel: 10, tiles: [", tiles, "]}"));
        LCRandom random(1);
        std::set<std::string> ids;
        for (int i = 0; i < 300; ++i)
            ids.insert(config.randomTile(random, level).res);
        return std::accumulate(ids.begin(), ids.end(), std::string());
    };
    EXPECT_EQ(picked("{res: a, weight: [1, 1]}, {res: b, weight: [1, 1]}", 1), "a");
    EXPECT_EQ(picked("{res: a}, {res: b}", 1), "a");
    EXPECT_EQ(picked("{res: a, weight: [1, 1]}, {res: b, weight: [0, 10]}", 1), "a");
    EXPECT_EQ(picked("{res: a, weight: [1, 1]}, {res: b, weight: [0, 10]}", 2), "ab");
    EXPECT_EQ(picked("{res: a}, {res: b, weight: [9]}, {res: c, weight: [0, 9]}", 99), "ac");
}

TEST(MapRoad, CoversTheScreenAllTheWayToTheNextLevel) {
    const MapConfig config = mapConfigWith("bossSector: {x: 35, y: 37}");
    const Diamonds diamonds{config.tileSize};
    for (const Size screen : {Size{960, 640}, Size{1422, 640}, Size{600, 400}})
        for (const int level : {1, 2, 40}) {
            const Road road(config, screen);
            std::set<std::pair<double, double>> feet;
            for (const Road::Tile& tile : road.tiles(5, level))
                ASSERT_TRUE(feet.emplace(tile.foot.x, tile.foot.y).second);
            for (const int shown : {level, level + 1})
                for (const Point corner : cornersOf({0, 0, screen.width, screen.height})) {
                    const Point inRoad = (corner - road.gridOffsetByBossLevel(shown)) * (1 / road.scale());
                    const Point foot = diamonds.cellToPoint(diamonds.pointToCell(inRoad));
                    EXPECT_TRUE(feet.contains({foot.x, foot.y})) << screen.width << " " << level << " " << shown;
                }
        }
}

TEST(MapRoad, ALandscapeStaysFromLevelToLevelAndBelongsToItsSeed) {
    const MapConfig config = mapConfigWith();
    std::map<std::pair<double, double>, const TileConfig*> first;
    for (const Road::Tile& tile : Road(config, {1000, 500}).tiles(5, 3))
        first[{tile.foot.x, tile.foot.y}] = tile.config;
    // Returns how many tiles are at a place that already had one, and how many of these have changed.
    const auto compare = [&](std::uint32_t seed, int level, Size screen) {
        std::pair<int, int> sharedAndChanged;
        for (const Road::Tile& tile : Road(config, screen).tiles(seed, level))
            if (const auto same = first.find({tile.foot.x, tile.foot.y}); same != first.end()) {
                ++sharedAndChanged.first;
                sharedAndChanged.second += same->second != tile.config;
            }
        return sharedAndChanged;
    };
    const auto [shared, changed] = compare(5, 4, {1400, 600});
    EXPECT_GT(shared, 50);
    EXPECT_EQ(changed, 0);
    EXPECT_GT(compare(900, 3, {1000, 500}).second, 50);
}

TEST(MapJump, EndsAtItsGoalWhateverItIsAsked) {
    struct Case {
        Point to;
        int frames, width, ticks, hops;
    };
    for (const Case& c : {Case{{250, 0}, 8, 100, 25, 3}, Case{{90, 0}, 30, 100, 31, 1}, Case{{90, 0}, 20, 0, 20, 1},
                          Case{{-90, 0}, 20, 100, 20, 1}, Case{{90, 0}, 0, 100, 1, 0}}) {
        JumpHandler jump({}, c.to, c.frames, c.width, 10);
        Point place;
        int ticks = 0, hops = 0;
        for (; !jump.complete() && ticks < 100; ++ticks) {
            const bool wasLow = place.y > -5;
            place = jump.tick();
            hops += wasLow && place.y <= -5;
        }
        EXPECT_EQ(ticks, c.ticks);
        EXPECT_EQ(hops, c.hops);
        EXPECT_LT((place - c.to).length(), 1e-9);
    }
}

TEST(MapPlaces, OpponentsShareNoCellAndKeepClearOfTheBoss) {
    const MapConfig config = mapConfigWith("bossPinBounds: {x: 0, y: -170, width: 600, height: 300}");
    PinsPositionManager places(config, 5);
    places.refreshEnemiesGridSettings();
    places.resetScale(1, {1200, 500});
    EXPECT_EQ(places.playerPosition(4), places.bossPosition(3) - config.levelStep());

    // The boss covers the lower row of cells. The upper row begins half a cell further to the right.
    std::map<int, std::string> keyOfColumn;
    for (const char* key : {"a", "b", "c"}) {
        const Point place = places.enemyPosition(key, 77, 3).value();
        EXPECT_TRUE(place.y >= 40 && place.y <= 100) << place.y;
        keyOfColumn[static_cast<int>(place.x - 650) / 100] = key;
        EXPECT_EQ(places.enemyPosition(key, 77, 3), place);
    }
    ASSERT_EQ(keyOfColumn.size(), 3u);
    EXPECT_FALSE(places.enemyPosition("late", 1, 3));
    places.releasePin(keyOfColumn.at(2));
    EXPECT_GE(places.enemyPosition("late", 1, 3).value().x, 870);
}

class MapSteps : public UIStage {
protected:
    MapSteps() {
        for (const char* id : {"window_map_player_pin", "window_map_boss_pin", "window_map_enemy_pin"})
            describe(id, "{}");
        for (const char* id : {"grass", "pond"})
            TestResources::picture(id, Bitmap::transparent(128, 60));
        TestResources::description("conf_map_main", plainMapWith("{}"));
        map.emplace(stage, STAGE, 5);
    }

    int ticksUntilLevel(int level) {
        int ticks = 0;
        for (; map->bossLevel() != level && ticks < 200; ++ticks)
            map->tick();
        return ticks;
    }

    Point playerOnStage() { return map->pins().player().node().localToGlobal(); }

    std::optional<MapScreen> map;
};

TEST_F(MapSteps, EachFallenBossIsOneStepOnceTheMapWasSeen) {
    map->updateBoss(5);
    map->activate();
    EXPECT_EQ(map->bossLevel(), 5);

    map->updateBoss(7);
    EXPECT_EQ(ticksUntilLevel(6), 1 + 4 + 20);
    EXPECT_LT((playerOnStage() - map->pins().position().playerPosition(6)).length(), 1e-6);
    for (int i = 0; i < 10; ++i)
        map->tick();
    map->onResize({1200, 700});
    EXPECT_EQ(ticksUntilLevel(7), 15);
    map->tick();
    EXPECT_EQ(playerOnStage(), map->pins().position().playerPosition(7));

    map->updateBoss(8);
    map->tick();
    map->deactivate();
    EXPECT_EQ(map->bossLevel(), 8);
    EXPECT_TRUE(complaints().empty());
    map->updateBoss(4);
    EXPECT_EQ(map->bossLevel(), 4);
    EXPECT_EQ(complaints().size(), 1u);
}

TEST_F(MapSteps, AReloadDrawsAnewAndATileWhosePictureComesLateStandsOnItsFoot) {
    map->activate();
    const auto firstTile = [this] { return stage.children()[0]->children()[0]->children()[0]->localToGlobal(); };
    const Point before = firstTile();
    TestResources::description("conf_map_main", plainMapWith("{tiles: [{res: late}]}"));
    EXPECT_NE(firstTile(), before) << "it has no size yet";
    TestResources::picture("late", Bitmap::transparent(128, 60));
    EXPECT_EQ(firstTile(), before);
}

TEST_F(MapSteps, WithoutARoadItWarnsOnceAndGoesOn) {
    for (const char* fault : {"tiles: []", "tileSize: {x: 128}", "resolution: {}", "bossSector: {x: 35, y: 80}",
                              "enemiesGridSize: {x: 3, y: -1}"}) {
        map.reset();
        TestResources::description("conf_map_main", plainMapWith(fault));
        map.emplace(stage, STAGE, 5);
        UserDescription enemy(1001, UserDescription::Kind::OTHER);
        map->showDebug(true);
        map->activate();
        map->pins().updateEnemies(std::vector<Ref<UserDescription>>{enemy});
        map->updateBoss(2);
        EXPECT_LT(ticksUntilLevel(2), 30) << fault;
        map->deactivate();
        EXPECT_EQ(complaints().size(), 1u) << fault;
    }
}

} // namespace

} // namespace quintfell
