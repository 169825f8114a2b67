#include "app/launch.h"
#include "display/root/root.h"
#include "platform/window/synthetic_input.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/turn.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"

namespace quintfell {

using Home = Playthrough;

TEST_F(Home, TheGardenIsDraggedUnderTheHud) {
    start();
    step("home");
    const Target incubator = widget(HomeItemType::debug_incubator);
    const Point before = placeOf(incubator);
    const Point counter = placeOf("250");
    drag(before, before + Point{-80, 0});
    step("dragged");
    EXPECT_NEAR(placeOf(incubator).x, before.x - 80, 30);
    EXPECT_EQ(placeOf("250"), counter);
    EXPECT_FALSE(sees(window("window_construction_menu"))) << "a drag is no tap";
}

TEST_F(Home, TheHudFollowsWhatThePlayerHas) {
    startGrown();
    step("grown");
    arrange([](rules::Turn& turn) {
        turn.set("fish", 1234567);
        turn.set("coins", 7654321);
        turn.set("stars", 2345678);
        turn.set("energy", 9);
    });
    see("1234567");
    see("7654321");
    see("9/10");
    hover("9/10");
    see(containing("comes back by itself"));
    step("rich");
    pass(30s);
    see("10/10");
}

TEST_F(Home, OnATouchScreenALongPressShowsATip) {
    nextLaunch().hasTouchScreen = true;
    start();
    const Point pixels = placeOf("250") * root().getScale();
    SyntheticInput::putFinger(0, pixels);
    pass(500ms);
    EXPECT_FALSE(sees(containing("what every cat works for")));
    see(containing("what every cat works for"));
    SyntheticInput::liftFinger(0, pixels);
    seeNo(containing("what every cat works for"));
    tap("Map");
    see("Challenge");
}

TEST_F(Home, ACollectionIsBuilt) {
    startGrown();
    tap("Collections");
    hover(picture("ui_icon_thimble_80"));
    see(containing("a hat for a mouse"));
    step("recipes");
    hover(picture("ui_icon_coin_80"));
    see(containing("Coins skip a wait"));
    tap(Target("Trade").near("80"));
    pass(1s);
    EXPECT_EQ(player().held("fish"), 2400);

    const Target thimble = picture("ui_icon_thimble_80");
    const double resting = placeOf(thimble).y;
    tap(Target("Trade").near("50"));
    see(Target("the thimble in the air", [&](const Sight& sight) {
        Target::Nodes nodes = thimble.find(sight);
        std::erase_if(nodes, [&](const DisplayNode* node) { return Sight::middleOf(*node).y > resting - 8; });
        return nodes;
    }));
    see(Target("×5").in("window_collection_result"));
    see(Target("×20").in("window_collection_result"));
    step("result");
    tap("OK");
    back();
    see("110/120");
    EXPECT_EQ(player().held("ribbon"), 0);
}

TEST_F(Home, AFinishedQuestIsRewardedAndTheNextOneComes) {
    // Without a lucky box, only the quest has a news mark.
    arrange([](rules::Turn& turn) { turn.home.the(HomeItemType::debug_luckyBox).num1 = 0; });
    start();
    see(picture("ui_icon_news"));
    tap("Quest");
    see("Cure a cat");
    see("0/1");
    step("open");
    tap("Let's go");
    seeNo(picture("ui_icon_news"));

    tap(widget(HomeItemType::debug_cat, 2));
    tap(picture("ui_icon_tonic"));
    see(picture("ui_icon_ready").in("window_hud_home"));
    step("marked");
    tap("Quest");
    step("finished");
    tap("Collect");
    see("310");
    see("10/20");
    tap("Quest");
    see("First lesson");
}

TEST_F(Home, AQuestLeadsToWhatItAsksFor) {
    const auto go = [&](const std::string& quest) {
        arrange([&](rules::Turn& turn) {
            rules::Item& item = turn.home.the(HomeItemType::debug_questCollectFish);
            const std::vector<rules::Numbers> chain = rules::numbers("quests.chain").entries();
            for (item.state = 1; chain.at(item.state - 1)["deed"].text() != quest;)
                ++item.state;
        });
        tap("Quest");
        tap("Let's go");
        seeNo(window("window_quest"));
    };
    start();
    go("raid");
    tap("Home");
    go("boss");
    see(hintArrow());
    step("boss");
    tap("Home");
    go("collection");
    see(window("window_collections"));
    back();

    const Target storage = widget(HomeItemType::debug_souls);
    const std::pair<const char*, Target> places[] = {
        {"cure", anchor("HomeCat_Injured")},
        {"merge", anchor("HomeCat_Normal")},
        {"learn", widget(HomeItemType::debug_cat)},
        {"tool", widget(HomeItemType::debug_toolFactory)},
        {"hatch", widget(HomeItemType::debug_incubator)},
        {"upgrade", storage},
    };
    for (const auto& [quest, place] : places) {
        go(quest);
        see(hintArrow());
        see(place); // the garden may have to scroll there first
        step(quest);
        seeNo(hintArrow());
    }
    arrange([](rules::Turn& turn) { rules::addCat(turn, {.level = 3, .skills = {0, 1, 0, 0}}); });
    go("train");
    see(hintArrow());
    step("train");
    EXPECT_LT((placeOf(hintArrow()) - placeOf(widget(HomeItemType::debug_cat, 4))).length(), 160) << "of several cats";

    go("hatch");
    see(hintArrow());
    tap(widget(HomeItemType::debug_incubator));
    tap("New cat");
    tap("Hatch");
    seeNo(window("window_incubator"));
    pass(500ms);
    EXPECT_FALSE(sees(hintArrow())) << "it would lead to skipping the wait";

    for (int drags = 0; drags < 3; ++drags)
        drag({500, 440}, {100, 440});
    go("upgrade");
    see(hintArrow());
    EXPECT_TRUE(sees(storage));
    step("brought into sight");
    tap(storage);
    seeNo(hintArrow());
}

TEST_F(Home, TheBackKeyClosesOneThingAtATimeAndThenAsks) {
    start();
    const Target storage = widget(HomeItemType::debug_souls);
    tap(storage);
    see(window("window_construction_menu"));
    back();
    seeNo(window("window_construction_menu"));
    tap("Collections");
    see(window("window_collections"));
    back();
    seeNo(window("window_collections"));
    EXPECT_FALSE(sees("Leaving already?"));

    back();
    see("Leaving already?");
    step("asked");
    back();
    seeNo("Leaving already?");
    back();
    tap("Stay");
    seeNo("Leaving already?");
    EXPECT_FALSE(exitCode());
    back();
    tap("Leave");
    waitUntil("the game ends", [&] { return exitCode() == 0; });
}

TEST_F(Home, AllIsThereAgainAfterClientAndSandboxHaveEnded) {
    start();
    tap(picture("ui_icon_settings"));
    tap(picture("ui_switch_on"));
    step("settings");
    back();
    const Target storage = widget(HomeItemType::debug_souls);
    tap(storage);
    tap("Upgrade");
    tap(Target("Upgrade").in("window_upgrade"));
    see("100");

    quit();
    stopSandbox();
    startSandbox();
    start();
    see("100");
    see("30/60");
    step("again");
    pass(20s);
    see("30/120");
    tap(picture("ui_icon_settings"));
    see(picture("ui_switch_off"));
}

} // namespace quintfell
