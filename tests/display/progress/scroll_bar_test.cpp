/*
 * Plays a mouse on a scroll bar that is linked to a small list, and checks both the list's phase
 * and the row of letters drawn. Touches go through the dispatcher to the bar, which moves the
 * list; update() carries the list's phase back to the bar. The slider's ten pixels stand for
 * phases from 0 to 1, so phase 0.5 puts it at x = 1 + 5 = 6.
 */
#include "display/progress/scroll_bar.h"
#include "graphics/caps.h"
#include "graphics/touch_dispatcher.h"
#include "tests/support/letters.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

// A step of 0.25 makes four lines from one end to the other.
struct ScrolledList : Referable, IScrollHelper {
    double phase() const override { return place; }
    void setPhase(double phase) override { place = phase; }
    double scrollStep() const override { return 0.25; }

    double place = 0;
};

// The scroll bar is one row of pixels: a button, a slider that can move by ten pixels, and another button.
class ScrollBarTest : public testing::Test {
protected:
    using enum PointerPhase;

    ScrollBarTest() {
        Caps::init({.screenDpi = 20}); // a drag begins after one pixel
        for (const char* letter : {"d", "i", "s", "p"})
            TestResources::picture(letter, letterBitmap({letter}));
        const auto look = [](const char* id) { return ValueMap{{"resource", id}}; };
        const auto at = [](double x) { return ValueMap{{"x", x}, {"y", 0}}; };
        bar.serialize(Archive(ValueMap{
            {"buttonDec", ValueMap{{"normal", look("d")}}},
            {"buttonInc", ValueMap{{"normal", look("i")}, {"pos", at(12)}}},
            {"slider", ValueMap{{"normal", look("s")}, {"push", look("p")}, {"posMin", at(1)}, {"posMax", at(11)}}},
        }));
        bar.safeLink(list);
    }

    // Caps are global, so the density set for these tests must not stay behind for others.
    ~ScrollBarTest() override { Caps::init({}); }

    // The half pixel puts the pointer in the middle of pixel x, not on the border between two
    // parts.
    void touch(PointerPhase phase, double x) {
        const Pointer pointer{Pointer::MOUSE, phase, {x + 0.5, 0.5}, {}};
        dispatcher.dispatch({&pointer, 1});
    }

    void tap(double x) {
        touch(BEGAN, x);
        touch(ENDED, x);
    }

    std::string shown() { return drawLetters(bar.node(), 14, 1)[0]; }

    // The list is declared before the bar and the bar before the dispatcher, so each is destroyed
    // before what it was given.
    ScrolledList list;
    ScrollBar bar;
    TouchDispatcher dispatcher{bar.node()};
};

TEST_F(ScrollBarTest, ButtonsScrollByOneLine) {
    EXPECT_EQ(shown(), "ds          i ");
    bar.node().move(5, 0);
    EXPECT_EQ(bar.bounds(), (Rectangle{0, 0, 13, 1})) << "wherever it stands";
    bar.node().move(0, 0);
    tap(12);
    tap(12);
    EXPECT_EQ(list.place, 0.5);
    EXPECT_EQ(shown(), "d     s     i ");
    // Two taps go from 0.5 back to 0, and the third must not go below it.
    tap(0);
    tap(0);
    tap(0);
    EXPECT_EQ(list.place, 0);
}

TEST_F(ScrollBarTest, TheSliderIsDrawnAlongItsTrack) {
    bar.setDiscrete(true);
    touch(BEGAN, 1);
    EXPECT_EQ(shown(), "dp          i ");
    touch(MOVED, 100);
    EXPECT_EQ(list.place, 1);
    EXPECT_EQ(shown(), "d          pi ");
    // Pixel 5 is phase (5 - 1) / 10 = 0.4, and the nearest multiple of 0.25 is 0.5. The slider is
    // then drawn at 6, not under the pointer.
    touch(MOVED, 5);
    EXPECT_EQ(list.place, 0.5) << "only whole lines";
    touch(ENDED, 5);
    EXPECT_EQ(shown(), "d     s     i ");
}

TEST_F(ScrollBarTest, WithoutAListItStaysAsItIs) {
    list.place = 0.7;
    bar.update();
    // The bar keeps the phase from its last update, and the button has nothing to scroll.
    bar.safeLink(nullptr);
    tap(12);
    EXPECT_EQ(bar.phase(), 0.7);
    EXPECT_EQ(shown(), "d       s   i ");
}

} // namespace quintfell
