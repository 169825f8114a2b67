/*
 * Drives a Root with synthetic window events and checks what reaches the game, the focused field,
 * the cursor and the screenshots. The game is a Diary that writes each call as a line, and frame()
 * polls the window, runs one frame and returns the lines collected since the last time. With the
 * usual window of 800 by 480 the scale is 480 / 640 = 0.75, so window pixels are divided by 0.75
 * to get stage units.
 */
#include "core/text/concat.h"
#include "display/root/ev_screenshot_required.h"
#include "display/root/root.h"
#include "graphics/keyboard_node.h"
#include "graphics/quad_batch.h"
#include "platform/window/synthetic_input.h"
#include "tests/support/pixels.h"

#include <cmath>

namespace quintfell {

using testing::ElementsAre;

// Records the calls that it gets.
class Diary : public IGame {
public:
    explicit Diary(std::vector<std::string>& lines) : m_lines(lines) {}

    void tick() override { write("tick"); }

    void onResize(Size stage) override { write("stage", stage.width, stage.height); }

    void onMouseMove(Point place) override { write("mouse", place.x, place.y); }

    void onNativeMouseUp(Point pixels) override { write("up", pixels.x, pixels.y); }

    void onZooming(double factor, Point pivot) override { write("zoom", factor, pivot.x, pivot.y); }

    void onKeystroke(const Keystroke& keystroke) override { write("key", static_cast<int>(keystroke.keyCode)); }

    void onFullScreen(bool) override {}

    void onActivate(bool active) override { write(active ? "active" : "inactive"); }

private:
    // Numbers are rounded to whole ones, so a stage width of 1066.67 is written as 1067.
    template <class... Numbers>
    void write(std::string line, Numbers... numbers) {
        ((line += concat(" ", std::lround(numbers))), ...);
        m_lines.push_back(line);
    }

    std::vector<std::string>& m_lines;
};

class RootTest : public testing::Test {
protected:
    RootTest() { resize({800, 480}); }

    // Polls at once, so that the window knows its new size before the next frame.
    void resize(Size size) {
        SyntheticInput::resize(size);
        window.poll();
    }

    // Handles the window's events, draws a frame, and returns the calls that the game got.
    std::vector<std::string> frame() {
        window.poll();
        root.frame();
        return std::exchange(diary, {});
    }

    // The window is shared by all tests, so input that is left pending or held down would reach
    // the next one. The diary stands before the root because the game inside the root writes to
    // it.
    Window& window = Window::instance();
    std::vector<std::string> diary;
    Root root{window, [](Size size) { return size.height / 640; },
              [this](Root&) { return std::make_unique<Diary>(diary); }};
};

TEST_F(RootTest, TheGameRunsWhileTheWindowCanBeSeenAndIsLargeEnough) {
    resize({40, 600});
    EXPECT_THAT(frame(), ElementsAre());
    resize({800, 480});
    EXPECT_THAT(frame(), ElementsAre("stage 1067 640", "tick"));
    EXPECT_THAT(frame(), ElementsAre("tick"));

    SyntheticInput::minimise();
    EXPECT_THAT(frame(), ElementsAre("inactive"));
    // A resize while minimised isn't reported yet. The game learns of it after it has become
    // active again and before its next tick.
    resize({960, 640});
    EXPECT_THAT(frame(), ElementsAre());
    SyntheticInput::restore();
    EXPECT_THAT(frame(), ElementsAre("active", "stage 960 640", "tick"));
}

TEST_F(RootTest, BringsTheGameWhatThePlayerDoes) {
    frame();
    // The move arrives in stage units, 300 / 0.75 = 400, but the release arrives in raw window
    // pixels.
    SyntheticInput::press({300, 150});
    SyntheticInput::release({300, 150});
    SyntheticInput::key({.keyCode = Key::BACK});
    EXPECT_THAT(frame(), ElementsAre("mouse 400 200", "up 300 150", "key 16777238", "tick"));

    window.setMultiTouch(true);
    SyntheticInput::putFinger(0, {100, 100});
    SyntheticInput::putFinger(1, {160, 100});
    // The fingers go from 60 to 120 pixels apart, a factor of 2, around their middle at 130 / 0.75
    // = 173. Only the first finger also acts as the mouse.
    SyntheticInput::moveFinger(0, {70, 100});
    SyntheticInput::moveFinger(1, {190, 100});
    EXPECT_THAT(frame(), ElementsAre("mouse 133 133", "zoom 2 173 133", "mouse 93 133", "tick"));
    // The distance doubles again, from 120 to 240, so the factor counts from the last zoom and not
    // from the first touch. The pivot is the middle before this move, 173, not the new one at 213.
    SyntheticInput::moveFinger(0, {40, 100});
    SyntheticInput::moveFinger(1, {280, 100});
    SyntheticInput::putFinger(2, {400, 400});
    EXPECT_THAT(frame(), ElementsAre("zoom 2 173 133", "mouse 53 133", "tick")) << "whatever a third finger does";
    // Lifts the fingers and handles that in a frame, so that none stays down in the shared window.
    SyntheticInput::liftFinger(0, {40, 100});
    SyntheticInput::liftFinger(1, {280, 100});
    SyntheticInput::liftFinger(2, {400, 400});
    frame();
}

TEST_F(RootTest, StepByStepTheGameWaitsForEachFrame) {
    frame();
    root.debug_toggleFrameByFrame();
    EXPECT_THAT(frame(), ElementsAre());
    // This releases a single tick; the frame after it waits again.
    root.debug_setNextFrame();
    EXPECT_THAT(frame(), ElementsAre("tick"));
    EXPECT_THAT(frame(), ElementsAre());
    root.debug_toggleFrameByFrame();
    // A scale set by hand replaces the computed one: 800 / 2 by 480 / 2.
    root.setScale(2);
    EXPECT_THAT(frame(), ElementsAre("stage 400 240", "tick"));
}

TEST_F(RootTest, TypedTextGoesToTheFieldThatHasTheFocusAndIsOnTheScreen) {
    struct Field : KeyboardNode {
        void onText(std::string_view typed) override { text += typed; }

        void onKeystroke(const Keystroke&) override { text += "!"; }

        std::string text;
    };
    frame();
    Field field;
    field.attachTo(root.nativeCanvas());
    field.takeFocus();
    SyntheticInput::type("Mia");
    SyntheticInput::key({.keyCode = Key::ENTER});
    frame();
    EXPECT_EQ(field.text, "Mia!");
    // Hiding the canvas is enough to take the focus from a field on it. The field itself stays
    // visible and attached.
    root.nativeCanvas().setVisible(false);
    frame();
    EXPECT_FALSE(field.hasFocus());

    root.nativeCanvas().setVisible(true);
    field.takeFocus();
    field.detachFromParent();
    frame();
    EXPECT_FALSE(field.hasFocus());
}

TEST_F(RootTest, TheHandCursorGoesWhenWhatLayUnderItIsGone) {
    QuadBatch button;
    button.addRectangle({0, 0, 100, 100}, WHITE);
    button.toggleHandCursor(true);
    button.attachTo(root);
    frame();
    SyntheticInput::press({30, 30});
    SyntheticInput::release({30, 30});
    frame();
    EXPECT_TRUE(window.handCursor());
    // The pointer doesn't move after this, so the frame itself has to notice that the button is
    // gone.
    button.detachFromParent();
    frame();
    EXPECT_FALSE(window.handCursor());
}

TEST_F(RootTest, ScreenshotsAreSmallAndBlurredWithinABlackFrame) {
    QuadBatch plate;
    plate.addRectangle({0, 0, 533, 640}, WHITE); // the left half of the stage
    plate.attachTo(root);
    root.setBgColor(0x0000FF);
    frame();

    // A tenth of 800 by 480 is 80 by 48, and the plate's edge falls at column 40. The pixels are
    // read on both sides of it.
    const Bitmap sharp = root.getBlurredScreenShot(0, 0.1);
    EXPECT_EQ(std::pair(sharp.width, sharp.height), std::pair(80, 48));
    EXPECT_EQ(pixelAt(sharp, 38, 0), Pixel{0xFFFFFFFF});
    EXPECT_EQ(pixelAt(sharp, 41, 47), Pixel{0x0000FFFF});

    const Bitmap blurry = root.getBlurredScreenShot(4, 0.1);
    EXPECT_EQ(pixelAt(blurry, 3, 20), Pixel{0x000000FF});
    EXPECT_EQ(pixelAt(blurry, 10, 20), Pixel{0xFFFFFFFF});
    // Red is 255 in the white plate and 0 in the blue background, so a blurred edge lies about
    // halfway between.
    EXPECT_GT(blurry.at(40, 20)[0], 64);
    EXPECT_LT(blurry.at(40, 20)[0], 192);

    root.setBgColor(0xFF0000);
    plate.detachFromParent();
    // One hundredth would be 8 by 4.8 pixels, so the size is raised to 16 by 16. The stage keeps
    // its shape and fills 16 by 9.6 of that: row 8 shows the background, and row 11 lies below the
    // picture and is white.
    const Bitmap tiny = root.getBlurredScreenShot(0, 0.01);
    EXPECT_EQ(std::pair(tiny.width, tiny.height), std::pair(16, 16));
    EXPECT_EQ(pixelAt(tiny, 15, 8), Pixel{0xFF0000FF});
    EXPECT_EQ(pixelAt(tiny, 0, 11), Pixel{0xFFFFFFFF}) << "nothing is stretched";
    plate.attachTo(root);
    EXPECT_EQ(pixelAt(root.getBlurredScreenShot(8, 0.01), 0, 0), Pixel{0xFFFFFFFF}) << "too small to blur";
}

TEST(EvScreenshotRequired, AnswersNobodyWhoIsGone) {
    int answers = 0;
    Subscription first;
    Subscription second;
    const EvScreenshotRequired wanted(4, 0.1, first, [&](const Bitmap&) { ++answers; });
    const EvScreenshotRequired unwanted(4, 0.1, second, [&](const Bitmap&) { ++answers; });
    // The second subscription ends before its event is sent, so only the first callback may run.
    second.end();
    wanted.send({});
    unwanted.send({});
    EXPECT_EQ(answers, 1);
}

} // namespace quintfell
