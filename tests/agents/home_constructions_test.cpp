#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "tests/agents/home_stage.h"
#include "tests/support/test_sounds.h"
#include "ui/state/ui_options.h"
#include "world/home/construction_widget.h"

namespace quintfell {

namespace {

class HomeConstructions : public HomeStage {
protected:
    // Gives the incubator, whose id is 5, this descriptor and these values.
    void become(std::string_view descriptor, std::string_view values = "level: 1") {
        describeType(HomeItemClass::incubator, descriptor);
        send({concat("{id: 5, type: 5, ", values, "}")});
    }

    const GameProcess* process() { return world->gameProcesses().find("ConstructionWidget.5.production"); }
    bool isMarked() { return field().widgetsUILayer().children().front()->children().back()->visible(); }
};

TEST_F(HomeConstructions, ATapDoesWhatTheStateCallsFor) {
    describe(UIOptions::LOCKED_FEATURE_WINDOW, "window: {name: level^levelToUnlock}");
    describe(UIOptions::BOOST_PRODUCTION_WINDOW, "window: {name: ^process}");
    describe("test_menu", "window: {name: menu}");
    const struct {
        const char* descriptor;
        const char* values;
        Point at;
        const char* outcome;
    } cases[] = {
        {"disabled: true, active: true, playerLevelToUnlock: 3", "level: 1", {}, "level3"},
        {"active: true", "level: 1", {1, -50}, "collect"},
        {"active: true", "timeTo: 0", {}, "collect"},
        {"active: true", "timeTo: 0", {1, -50}, ""},
        {"active: false", "timeTo: 0", {}, "ConstructionWidget.5.production"},
        {"active: false", "level: 1", {}, "menu"},
    };
    for (const auto& each : cases) {
        become(each.descriptor, each.values);
        tapWidget(5, each.at);
        std::string outcome = windows->debug_windows().back()->name();
        for (const std::string& message : sent.take())
            outcome += message.starts_with("who: 7 item: 5 choice: 2") ? "collect" : message;
        EXPECT_EQ(outcome, each.outcome) << each.descriptor << each.values;
        EXPECT_EQ(ConstructionWidget::selectedOrNull(*world) != nullptr, outcome == "menu");
        if (windows->anyWindowOpened())
            windows->closeTopWindow();
        play(2);
    }
    EXPECT_EQ(ConstructionWidget::selectedOrNull(*world)->upgradeWindowDescOrNull()->getTitle(2), "Level 2");

    send({}, "{deleted: [5]}");
    EXPECT_FALSE(home().selectedConstructionOrNull());
    EXPECT_EQ(openWindows(), "");
}

TEST_F(HomeConstructions, ItsProcessCanBeSkippedAndEndsWithIt) {
    become("active: false", "timeTo: 9000, coinsToSkipTimer: 4");
    ASSERT_TRUE(process());
    EXPECT_EQ(process()->displayName(), "test_title");
    EXPECT_EQ(process()->boostPriceCoins(), 4);
    process()->boost();
    EXPECT_TRUE(sent.take().at(0).starts_with("who: 7 item: 5 choice: 3"));

    become("active: true");
    EXPECT_FALSE(process());
    become("active: false", "timeTo: 9000");
    send({}, "{deleted: [5]}");
    EXPECT_FALSE(process());
}

TEST_F(HomeConstructions, ItsLookGoesOnUntilItsStateOrItsStyleChanges) {
    const auto look = [&] { return Ref<DisplayNode>(field().findWidget(5)->node().children().back()); };
    become("disabled: true");
    const Ref<DisplayNode> locked = look();
    become("disabled: true", "timeTo: 5");
    EXPECT_TRUE(locked);
    become("disabled: false", "timeTo: 5");
    EXPECT_FALSE(locked);

    const Ref<DisplayNode> working = look();
    describe("test_construction", "{productionAnimation: {spine: move_c}, hitArea: {width: 33, height: 1}}");
    EXPECT_FALSE(working);
    EXPECT_EQ(field().findWidget(5)->clickArea().getBounds().width, 33);
}

TEST_F(HomeConstructions, TheMarkerShowsAnUpgradeThatThePlayerCanAfford) {
    const char* const open = "hasUpgrades: true, isUpgradeEnabled: true";
    become(open);
    EXPECT_FALSE(isMarked());
    send({"{id: 3, type: 3, num1: 100}"});
    EXPECT_TRUE(isMarked());

    for (const auto& [descriptor, values] : {std::pair{open, "level: 1, timeTo: 5"},
                                             {open, "level: 2"},
                                             {"hasUpgrades: true", "level: 1"},
                                             {"isUpgradeEnabled: true", "level: 1"}}) {
        become(descriptor, values);
        EXPECT_FALSE(isMarked()) << descriptor << values;
    }
}

TEST_F(HomeConstructions, ProductsAndUpgradesPlayTheirEffects) {
    become("active: false");
    notify("notification_type: 16, arg1: 5, arg2: 3, arg3: 2");
    notify("notification_type: 19, arg1: 5");
    play();
    ASSERT_EQ(field().effectsLayer().children().size(), 1u);
    EXPECT_EQ(field().effectsLayer().children()[0]->localToGlobal(), INCUBATOR_PLACE);
    EXPECT_EQ(field().widgetsContainer().children().size(), 2u);
    play(6);
    EXPECT_TRUE(field().effectsLayer().children().empty());
    EXPECT_EQ(field().widgetsContainer().children().size(), 1u);

    complaints();
    notify("notification_type: 16, arg1: 5, arg2: 4, arg3: 2");
    EXPECT_EQ(complaints(), Lines{"W [ConstructionWidget][playProfitEffect] style not found: 4"});
}

TEST_F(HomeConstructions, FinishingCollectingAndUpgradingAreHeardAtHome) {
    TestSounds sounds;
    describe("test_construction", R"({normalAnimation: {spine: move_i}, productionAnimation: {spine: move_b},
        hitArea: {width: 20, height: 20}, productionTimerStyle: test_timer,
        productionReadySound: sound_tone, collectSound: sound_tone, upgradeSound: sound_tone})");
    const auto isHeard = [&] { return sounds.areHeardInASecond([&] { play(); }); };
    become("active: true");
    EXPECT_FALSE(isHeard()) << "it was ready before the player came";
    tapWidget(5);
    EXPECT_TRUE(isHeard());
    become("active: false", "timeTo: 5");
    EXPECT_FALSE(isHeard());
    become("active: true");
    EXPECT_TRUE(isHeard());
    notify("notification_type: 19, arg1: 5");
    EXPECT_TRUE(isHeard());

    field().deactivate();
    notify("notification_type: 19, arg1: 5");
    EXPECT_FALSE(isHeard());
}

} // namespace

} // namespace quintfell
