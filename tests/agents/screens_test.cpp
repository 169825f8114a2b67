/*
 * Checks how requests for screens are settled while the stage fades, and what the back key does
 * meanwhile. Requests are collected and the choice is made when it is dark, so the tests step
 * through a fade and compare the log of shown screens.
 */
#include "tests/agents/home_stage.h"
#include "ui/state/ui_options.h"
#include "world/view.h"

namespace quintfell {

namespace {

// A fade lasts two frames.
class Screens : public HomeStage {
protected:
    Screens() {
        describe("test_fade", "{frames: 2, alpha: 1}");
        describe("conf_view", "transitionFader: test_fade");
        describe(UIOptions::EXIT_CONFIRMATION_WINDOW, "{}");
        // Writes down each change with a space before it, so a screen that is shown again appears
        // twice.
        watching = view().screenChanged().addObserver([this] { shown += concat(" ", view().currentScreen()); });
        world->start(false);
        play(10);
    }

    View& view() { return world->view(); }

    Ref<UIWindow> exitQuestion() {
        for (const Ref<UIWindow>& window : windows->debug_windows())
            if (window->id() == UIOptions::EXIT_CONFIRMATION_WINDOW && !window->closing())
                return window;
        return {};
    }

    // Declared before the subscription, so it outlives the observer that writes to it.
    std::string shown;
    Subscription watching;
};

TEST_F(Screens, TheMostUrgentRequestAtTheDarkestMomentIsShown) {
    view().enter(View::Screen::MAP);
    view().enter(View::Screen::RAID);
    EXPECT_EQ(view().currentScreen(), "home");
    play(20);
    EXPECT_EQ(shown, " home raid");

    // The boss screen is requested and dropped while the stage gets dark. The next request comes while it gets bright.
    view().enter(View::Screen::BOSS);
    view().leave(View::Screen::BOSS);
    // Three steps are enough to get past the dark moment but not to the end of the fade, so the
    // lock is still held.
    play(3);
    ASSERT_TRUE(view().screenTransitionLock().isLocked());
    view().leave(View::Screen::RAID);
    play(20);
    // The dropped request for the boss still leads to a change, which shows the raid a second
    // time. The map follows because its request from the beginning is still there.
    EXPECT_EQ(shown, " home raid raid map");
    EXPECT_TRUE(view().screenTransitionLock().isFree());
}

TEST_F(Screens, TheBackKeyAsksAgainWhenItsQuestionHasGoneByItselfButRestsDuringAFade) {
    view().handleBackButton();
    ASSERT_TRUE(exitQuestion());
    // The window closes without an answer from the player. The next press must open a new
    // question.
    exitQuestion()->requestClose();
    view().handleBackButton();
    ASSERT_TRUE(exitQuestion());

    view().enter(View::Screen::RAID);
    view().handleBackButton();
    // Pressed during a fade, the key has no effect, so the open question stays.
    EXPECT_TRUE(exitQuestion());
}

} // namespace

} // namespace quintfell
