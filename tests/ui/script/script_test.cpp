#include "core/scripts/commands.h"
#include "core/scripts/executor.h"
#include "core/scripts/state_commands.h"
#include "display/panel/cmd_fade_effect.h"
#include "sound/cmd_play_sound.h"
#include "tests/support/ui_stage.h"
#include "ui/script/cmd_open_ui_window.h"

namespace quintfell {

namespace {

class UIScriptTest : public UIStage {
protected:
    UIScriptTest() { describe("window_script", "window: {name: script}"); }

    void run(std::shared_ptr<ICommand> command) {
        story.clear();
        executor->addCommand(std::move(command));
        executor->addCommand(std::make_shared<CmdCustom>([this] { story += "next;"; }));
    }

    void runWindow(const std::string& id, bool waitForClose) {
        run(CmdOpenUIWindow::createByFunctor([id] { return id; }, {waitForClose, [this] { story += "closed;"; }}));
    }

    std::string story;
    std::unique_ptr<Executor> executor = std::make_unique<Executor>("test");
};

} // namespace

TEST_F(UIScriptTest, AWaitingScriptGoesOnHoweverItsWindowEnds) {
    const std::function<void()> endings[] = {[&] { windows->closeTopWindow(); },
                                             [&] { UIWindow::end(windows->debug_windows().back()); }};
    for (const auto& end : endings) {
        runWindow("window_script", true);
        frames(2);
        EXPECT_EQ(story, "");
        end();
        frames();
        EXPECT_EQ(story, "closed;next;");
    }

    const Subscription refusal = windows->addWindowOpeningHook([](std::string_view name) { return name != "script"; });
    for (const char* id : {"window_script", "window_nobody_knows", ""}) {
        runWindow(id, true);
        frames();
        EXPECT_EQ(story, "closed;next;") << id;
    }
}

TEST_F(UIScriptTest, OnlyTheCallbackOfAScriptThatDidNotWaitOutlastsIt) {
    for (const bool waits : {false, true}) {
        runWindow("window_script", waits);
        executor = std::make_unique<Executor>("another");
        ASSERT_TRUE(windows->isWindowOpen("window_script"));
        windows->closeTopWindow();
        frames();
        EXPECT_EQ(story, waits ? "" : "next;closed;");
    }
}

TEST_F(UIScriptTest, AWindowGetsTheContextAndTheNodeOfItsCommand) {
    describe("window_named", "window: {name: ^name}");
    DisplayNode layer;
    run(CmdOpenUIWindow::createByString("window_named", {.context = Archive().with("^name", "gift"), .node = layer}));
    const Ref<UIWindow> window = windows->debug_windows().back();
    EXPECT_EQ(window->name(), "gift");
    EXPECT_EQ(window->rootNode().parent(), &layer);
}

TEST_F(UIScriptTest, AFadeTakesItsFramesAndWithoutAnyEndsAtOnce) {
    describe("conf_fade", "{frames: 10, alpha: 0.5}");
    FilledRect fader(10, 10, 0);
    run(std::make_shared<CmdFadeEffect>(fader, game.frameItems, false, "conf_fade"));
    EXPECT_EQ(fader.alpha(), 0.5);
    frames(9);
    EXPECT_EQ(story, "");
    frames();
    EXPECT_EQ(story, "next;");
    EXPECT_FALSE(fader.visible());

    describe("conf_fade", "{alpha: 0.25}");
    run(std::make_shared<CmdFadeEffect>(fader, game.frameItems, true, "conf_fade"));
    EXPECT_EQ(story, "next;");
    EXPECT_TRUE(fader.visible());
    EXPECT_EQ(fader.alpha(), 0.25);
}

TEST_F(UIScriptTest, SoundsStatsAndSignalsHoldNoScriptUp) {
    const Subscription listener =
        game.namedSignals.subscribe("found", [&] { story += concat(game.stats.getLocalValue("keys"), ";"); });
    run(std::make_shared<CmdSequential>(
        Commands{std::make_shared<CmdPlaySound>("none"), std::make_shared<CmdAddStatsLocalDelta>(game.stats, "keys", 2),
                 std::make_shared<CmdDispatchNamedSignal>("found", game.namedSignals)}));
    EXPECT_EQ(story, "2;next;");
}

} // namespace quintfell
