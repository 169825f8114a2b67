#include "core/console/console_events.h"
#include "core/serialization/yaml.h"
#include "display/root/root.h"
#include "platform/window/window.h"
#include "resources/res_pack_manager.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"
#include "tests/support/test_resources.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

class FirstMinutes : public Playthrough {
protected:
    FirstMinutes() { sandbox().game.surprises = {rules::Surprise::INTRO, rules::Surprise::HINTS}; }

    void watchScene(const std::string& words) {
        see(containing(words));
        step("coming", 1200ms);
        see("Tap to continue");
        step("standing", 500ms);
        tapAt({300, 200});
    }

    void readHint(const std::string& words) {
        see(containing(words).in("window_hint_dialog"));
        step("hint", 500ms);
        tap(Target("Next").in("window_hint_dialog"));
    }

    // Taps just beyond the arrow's tip.
    void followArrow() {
        pass(700ms);
        waitUntil("an arrow", [this] { return arrow() != nullptr; });
        step("arrow", 600ms);
        ASSERT_TRUE(arrow());
        const Point tip = arrow()->localToGlobal();
        const Point way = tip - Sight::middleOf(*arrow());
        tapAt(tip + way * (28 / way.length()));
    }

    const DisplayNode* arrow() {
        const Target::Nodes arrows = hintArrow().find(sight());
        return arrows.empty() ? nullptr : arrows.front();
    }

    void watchOpening() {
        watchScene("All summer long");
        watchScene("Baron Rummage came by");
        watchScene("left a trail");
    }

    void stealFirstBox() {
        readHint("I'm Aunt Clover");
        readHint("this very kitchen");
        followArrow();
        followArrow();
    }

    void followTheIntro();
    void followEveryHint();

    bool hasLessons() {
        return std::ranges::any_of(player().home.items, [](const auto& item) {
            return item.second.type == rules::Type::debug_hintHealingAndRevenge;
        });
    }
};

void FirstMinutes::followTheIntro() {
    sandbox().game.surprises = rules::ALL_SURPRISES;
    start();
    watchOpening();
    stealFirstBox();
    readHint("Pounce on him");
    followArrow();
    see("Who pounces?");
    EXPECT_FALSE(sees(containing("wins no souls")));
    followArrow();
    readHint("both keys");
    see("50");
    followArrow();
    readHint("the fattest box");
    followArrow();
    followArrow();
    readHint("home with it");
    watchScene("By sunrise");
}

void FirstMinutes::followEveryHint() {
    followTheIntro();
    readHint("Welcome to your garden");
    see("250");
    readHint("give him the tonic");
    followArrow();
    followArrow();
    readHint("Fetch your reward");
    followArrow();
    followArrow();
    readHint("stronger cats");
    followArrow();
    readHint("learn a skill");
    followArrow();
    followArrow();
    seeNo(window("window_skills_learn_and_upgrade"));
    followArrow();
    followArrow();
    see(Target("Level 4").in("window_merge"));
    followArrow();
    readHint("incubator is at work");
    EXPECT_TRUE(sees(widget(HomeItemType::debug_incubator)));
    readHint("Open the map");
    followArrow();
    readHint("these cottages");
    readHint("Make me proud");
    tap("Home");
    readHint("kitten is here");
    followArrow();
    waitUntil("the kitten", [this] { return !hasLessons(); });
    see(widget(HomeItemType::debug_cat, 2));
    step("kitten");
    EXPECT_EQ(player().deeds.at("hatch"), 1);
    EXPECT_EQ(player().deeds.at("merge"), 1);
}

TEST_F(FirstMinutes, ANewPlayerIsLedFromTheStoryToTheMap) {
    followEveryHint();
    start();
    pass(4s);
    EXPECT_EQ(world().currentScreen(), "home");
    EXPECT_FALSE(sees(window("window_hint_dialog")));
}

TEST_F(FirstMinutes, TheHintsAlsoLeadOnALongPhone) {
    Window::instance().show({1600, 720});
    followEveryHint();
}

TEST_F(FirstMinutes, TheHintsAlsoLeadOnATablet) {
    Window::instance().show({1024, 768});
    followEveryHint();
}

TEST_F(FirstMinutes, TheHintsAlsoLeadInAnUprightWindow) {
    Window::instance().show({480, 800});
    followEveryHint();
}

TEST_F(FirstMinutes, TheStoryBeginsWithItsBackdropHoweverSlowTheDiskIs) {
    const Target words = containing("All summer long");
    launch();
    waitUntil("the pictures of the start", [this] { return wasLogged("[PreloadOverlay] done"); });
    ResPackManager::disposePack(*ResPackManager::findPack("movie1")); // an earlier story may have loaded it
    holdFiles();
    waitUntil("the movie", [] { return World::current() && World::current()->currentScreen() == "movie"; });
    step("dark");
    EXPECT_FALSE(sees(words));
    deliverFiles();
    see(words);
    const Bitmap screen = root().getBlurredScreenShot(0, 1);
    EXPECT_GT(*screen.at(screen.width / 2, screen.height / 4), 60) << "the sky is black";
    step("first frame", 0ms);
}

TEST_F(FirstMinutes, AnIntroThatWasBrokenOffBeginsAgain) {
    start();
    watchOpening();
    stealFirstBox();
    pass(1s);
    ASSERT_FALSE(world().view().raidField().isIdle());
    EXPECT_FALSE(sees(window("window_hint_dialog"))) << "the next hint waits for the end of the theft";
    start();
    see(containing("All summer long"));
}

TEST_F(FirstMinutes, TheHurtCatBeginsToHealOnlyAfterTheIntro) {
    start();
    pass(5min);
    EvConsoleCommand::post("skiptutorial");
    readHint("Welcome to your garden");
    readHint("give him the tonic");
    pass(4min);
    readHint("Fetch your reward");
}

TEST_F(FirstMinutes, NothingLeadsOutOfTheFirstRaid) {
    start();
    watchOpening();
    readHint("I'm Aunt Clover");
    readHint("this very kitchen");
    EXPECT_FALSE(sees("Leave"));
    followArrow();
    see(window("window_theft"));
    back();
    see(window("window_message_exit_confirmation"));
    back();
    seeNo(window("window_message_exit_confirmation"));
    followArrow();
    pass(1s);
    tapAt({20, 300});
    followArrow();
    readHint("Pounce on him");
}

TEST_F(FirstMinutes, LessonsOutlastARestartAndSkipWhatThePlayerHasFoundOut) {
    sandbox().game.surprises = {rules::Surprise::HINTS};
    start();
    see(containing("Welcome to your garden"));
    pass(1s);
    tapAt({480, 400}); // outside of the guide's dialog
    readHint("give him the tonic");
    tap("Collections");
    see(window("window_collections"));
    pass(1s);
    EXPECT_FALSE(arrow());

    start();
    readHint("give him the tonic");
    pass(5min);
    readHint("Fetch your reward");
    tap(widget(HomeItemType::debug_cat, 3));
    tap("Learn");
    back();
    tap(widget(HomeItemType::debug_cat, 3));
    tap("Merge");
    tap(Target("Merge").in("window_merge"));
    followArrow();
    followArrow();
    readHint("incubator is at work");
}

TEST_F(FirstMinutes, TheMergingLessonGoesOnWithTheCatThatThePlayerHasTaught) {
    sandbox().game.surprises = {rules::Surprise::HINTS};
    start();
    EvConsoleCommand::post("cheat hintHealingAndRevenge 4");
    readHint("stronger cats");
    tap(widget(HomeItemType::debug_cat, 3));
    readHint("learn a skill");
    tap("Learn");
    back();
    followArrow();
    see("Merge");

    // In an upright window the menu leaves the screen, and comes back with the arrow.
    for (int drags = 0; drags < 2; ++drags)
        drag({480, 110}, {-200, 110});
    step("dragged", 500ms);
    pass(4s);
    followArrow();
    see(Target("Level 4").in("window_merge"));
}

TEST_F(FirstMinutes, TheConsoleSkipsTheIntroAndPlaysMoviesAndHints) {
    start();
    EvConsoleCommand::post("cheat hintHealingAndRevenge 0");
    EvConsoleCommand::post("skiptutorial");
    see("Quest");

    EvConsoleCommand::post("movie conf_movie_intro_closing");
    watchScene("By sunrise");
    see("Quest");

    tap(widget(HomeItemType::debug_incubator));
    see("New cat");
    EvConsoleCommand::post("hint welcome");
    see(containing("Welcome to your garden"));
    seeNo("New cat"); // the menu could hide what the hint is about
    EvConsoleCommand::post("-hint");
    seeNo(window("window_hint_dialog"));
}

TEST_F(FirstMinutes, ATheftThatAScriptDoesNotAwaitIsCalledOff) {
    TestResources::description("test_script", readYaml(R"(commands:
      - screen: raid
        itemList:
          update:
            - {name: mission, mission: {keysRequired: 1}}
            - {name: cat, myCat: {species: tabby, level: 3}}
            - {name: box, loot: {style: conf_raid_fish_box, canSteal: true}}
        waitForAction: {target: mission})"));
    startGrown();
    EvConsoleCommand::post("execMock test_script");
    expectComplaint("[MockedLocation] unexpected action target");
    tap(anchor("FishBox_CanSteal"));
    tap("Steal");
    seeNo(window("window_theft"));
    waitUntil("the end of the theft", [&] { return world().view().raidField().isIdle(); });
}

TEST_F(FirstMinutes, AScriptMayAlsoLoseATheftAndBeatTheBoss) {
    TestResources::description("test_script", readYaml(R"(commands:
      - screen: raid
        itemList:
          update:
            - {name: fish, fish: {num: 100, spent: 30, earned: 5, widgetStyle: none}}
            - {name: mission, mission: {keysRequired: 1}}
            - {name: cat, myCat: {species: tabby, level: 3}}
            - {name: box, loot: {style: conf_raid_fish_box, canSteal: true}}
            - {name: boss, boss: {level: 1, hp: 20}}
        waitForAction: {target: box, forReceiver: {myCat: {level: 9}}}
      - itemList:
          update: [{name: fish, fish: {spent: 8}}]
          notifications: [{theftFailed: {name: box, penalty: [{style: conf_goods_fish, typeFromItem: fish, num: 8}]}}]
        waitForAction: {target: box}
      - itemList: {notifications: [{theftSuccess: {name: box}}]}
      - {screen: boss, waitForAction: {target: boss}}
      - itemList:
          notifications:
            - bossDefeated: {totalHP: 20, showResults: true, fighters: [{species: snow, level: 7, damage: 20}],
                             mainReward: [{style: conf_goods_fish, typeFromItem: fish, num: 4321}]}
        waitForAction: {target: boss})"));
    startGrown();
    EvConsoleCommand::post("execMock test_script");
    see("75");
    tap(anchor("FishBox_CanSteal"));
    tap("Steal");
    see("67");
    pass(3s);
    tap(anchor("FishBox_CanSteal"));
    see("Level 9");
    tap("Steal");
    tap("Attack!");
    see(containing("4321").in("window_boss_victory"));
}

} // namespace quintfell
