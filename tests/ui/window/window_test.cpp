#include "tests/support/animation_records.h"
#include "tests/support/ui_stage.h"

namespace quintfell {

class WindowTest : public UIStage {
protected:
    // Fades in and out for three frames each.
    static constexpr std::string_view FADING =
        "window: {useFader: true, fadeIn: {resource: test_fade}, fadeOut: {resource: test_fade}}";

    WindowTest() {
        const Transform half = Transform().setAlpha(0.5);
        TestResources::binary("test_fade", compositeRecord(false, {"part"}, {half, half, half}));
    }

    int closed = 0;
    std::function<void()> countClosing = [this] { ++closed; };
};

TEST_F(WindowTest, FadesInAndIsClosedByATapBesideIt) {
    describe("window_test", FADING);
    const Ref<UIWindow> window = windows->openWindow("window_test", countClosing);
    frames(2);
    EXPECT_EQ(window->node().alpha(), 0.5);
    tap({900, 600}); // the second half of a double click on a button
    frames(2);
    EXPECT_EQ(window->node().alpha(), 1);

    tap({900, 600});
    frames(2);
    EXPECT_FALSE(window->node().touchable());
    EXPECT_EQ(closed, 0);
    frames(3);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(window);
    EXPECT_FALSE(windows->anyWindowOpened());
    EXPECT_TRUE(stage.children().empty());
}

TEST_F(WindowTest, AHeavyWindowHidesThoseBelowUntilItHasGone) {
    const Ref<UIWindow> below = open("{}", "window_below");
    open("window: {heavy: true}");
    const Ref<UIWindow> above = open("{}", "window_above");
    frames();
    EXPECT_TRUE(below->hidden());
    EXPECT_FALSE(above->hidden());
    windows->closeTopWindow();
    windows->closeTopWindow();
    frames();
    EXPECT_FALSE(below->hidden());

    open(FADING);
    windows->closeWindowsStack();
    frames(5);
    EXPECT_FALSE(windows->anyWindowOpened());
    EXPECT_TRUE(complaints().empty());
}

TEST_F(WindowTest, OpeningAgainReplacesTheWindowAlsoWhenAHookRefuses) {
    const Ref<UIWindow> first = open("window: {name: shop}");
    int asked = 0;
    const Subscription refusing = windows->addWindowOpeningHook([](std::string_view name) { return name != "shop"; });
    const Subscription counting = windows->addWindowOpeningHook([&](std::string_view) { return ++asked > 0; });
    EXPECT_FALSE(windows->openWindow("window_test", countClosing));
    frames();
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(closed, 0);
    EXPECT_FALSE(first);
    EXPECT_TRUE(windows->debug_windows().empty());
}

TEST_F(WindowTest, CloseCallbacksRunHoweverItEndsExceptWithTheManager) {
    TestResources::pending("window_missing");
    TestResources::fail("window_missing");
    windows->openWindow("window_missing", countClosing);
    EXPECT_EQ(closed, 0);
    frames();
    EXPECT_EQ(closed, 1);

    describe("window_test", FADING);
    const Ref<UIWindow> alone = windows->createWindow("window_test");
    const Subscription told = alone->addCloseCallback(countClosing);
    UIWindow::end(alone);
    EXPECT_FALSE(alone);
    EXPECT_EQ(closed, 2);

    windows->openWindow("window_test", countClosing);
    windows->close();
    EXPECT_EQ(closed, 2);
}

TEST_F(WindowTest, ALateLayoutAppearsWhereItWasAttachedAndFollowsReloadsAndTheStage) {
    TestResources::pending("window_late");
    const Ref<UIWindow> window = windows->createWindow("window_late", {.node = stage});
    frames();
    EXPECT_TRUE(stage.children().empty());

    const auto corner = [](int size) {
        return concat("{window: {resizable: true}, layout: {align: right}, ",
                      "elements: [{type: ui/node, format: {width: ", size, "}}]}");
    };
    describe("window_late", corner(60));
    EXPECT_EQ(window->rootNode().parent(), &stage);
    EXPECT_EQ(controlsOf(window)[0]->node().x(), 900);
    describe("window_late", corner(100));
    windows->onResize({1400, 640});
    frames();
    ASSERT_EQ(controlsOf(window).size(), 1U);
    EXPECT_EQ(controlsOf(window)[0]->node().x(), 1300);
}

TEST_F(WindowTest, TheMovesOfADragAreToldOnceAFrame) {
    UIDragDispatcher pointer(stage);
    int moves = 0;
    const Subscription counting = pointer.dragMoveSignal().addObserver([&] { ++moves; });
    pointer.onDragMove({1, 0});
    pointer.onDragMove({2, 0});
    pointer.tick();
    pointer.tick();
    EXPECT_EQ(moves, 1);
    pointer.onResize();
    pointer.tick();
    EXPECT_EQ(moves, 2);
}

TEST_F(WindowTest, ScheduledWorkRunsInOrderAndFallsAwayWithItsOwner) {
    std::string done;
    auto leaving = std::make_unique<Referable>();
    windows->schedule(game, [&] {
        windows->schedule(game, [&] { done += 'c'; });
        done += 'a';
    });
    windows->schedule(*leaving, [&] { done += 'x'; });
    windows->schedule(game, [&] { done += 'b'; });
    leaving.reset();
    frames();
    EXPECT_EQ(done, "abc");
}

} // namespace quintfell
