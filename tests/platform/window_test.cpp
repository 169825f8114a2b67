/*
 * Sends made-up input through SyntheticInput and checks what Window tells its subscribers, then
 * how system keys are mapped and how FrameLoop keeps time. The fixture writes each callback into
 * story as a short string, so that the order can be compared across pointers, keys, texts and
 * window events. happened() polls the window and takes the strings gathered so far. The window is
 * one shared instance, so a test that changes its size or touch mode has to change it back.
 */
#include "core/text/concat.h"
#include "platform/loop/device_loop.h"
#include "platform/window/frame_loop.h"
#include "platform/window/key_codes.h"
#include "platform/window/synthetic_input.h"
#include "platform/window/window.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include <cmath>

namespace quintfell {

using testing::ElementsAre;

class WindowTest : public testing::Test {
protected:
    // The subscriptions exist before this body runs, so events left over from earlier are told
    // here and then dropped.
    WindowTest() {
        window.poll();
        story.clear();
    }

    std::vector<std::string> happened() {
        window.poll();
        return std::exchange(story, {});
    }

    // Writes id, phase and the way along x, so pointer 0 going from 20 to 40 becomes "0 moved
    // 20-40". The y coordinate is left out.
    static std::string describe(std::span<const Pointer> pointers) {
        // The phase is used as an index, so the order here has to match that of its enumeration.
        static constexpr std::array PHASES = {"hover", "began", "moved", "ended", "gone"};
        std::string text;
        for (const Pointer& pointer : pointers)
            text += concat(text.empty() ? "" : ", ", pointer.id, " ", PHASES[static_cast<std::size_t>(pointer.phase)],
                           " ", std::lround(pointer.previous.x), "-", std::lround(pointer.place.x));
        return text;
    }

    Window& window = Window::instance();
    std::vector<std::string> story;

    // The subscriptions come after story because their callbacks write to it: it has to be made
    // before them and destroyed after them.
    Subscription pointers = window.onPointers([this](std::span<const Pointer> all) { story.push_back(describe(all)); });
    Subscription keys = window.onKeystroke([this](const Keystroke& key) {
        story.push_back(concat(key.down ? "down " : "up ", static_cast<int>(key.keyCode), key.shift ? " shift" : ""));
    });
    Subscription texts = window.onText([this](std::string_view text) { story.emplace_back(text); });
    Subscription activations =
        window.onActivate([this](bool active) { story.emplace_back(active ? "active" : "inactive"); });
    Subscription sizes = window.onResize([this](Size size) { story.push_back(concat(size.width, "x", size.height)); });
    Subscription exits = window.onExit([this] { story.emplace_back("exit"); });
};

TEST_F(WindowTest, TellsEverythingInOrderWithMovesDrawnTogether) {
    SyntheticInput::hover({10, 0});
    SyntheticInput::hover({20, 0});
    SyntheticInput::press({20, 0});
    SyntheticInput::drag({30, 0});
    SyntheticInput::drag({40, 0});
    // The key stands between two drags. They must not be joined across it, or the order would be
    // lost, so 20-40 and 40-50 are told apart.
    SyntheticInput::key({.keyCode = Key::BACK});
    SyntheticInput::drag({50, 0});
    SyntheticInput::release({50, 0});
    // The text arrives letter by letter, and the two bytes of "ë" stay together.
    SyntheticInput::type("Zoë");
    SyntheticInput::exit();
    EXPECT_THAT(happened(), ElementsAre("0 hover 0-20", "0 began 20-20", "0 moved 20-40", "down 16777238",
                                        "0 moved 40-50", "0 ended 50-50", "Z", "o", "ë", "exit"));
}

TEST_F(WindowTest, FingersThatMoveTogetherAreToldTogether) {
    // The mouse has the id 0, so finger 0 is told as 1 and finger 1 as 2.
    SyntheticInput::putFinger(0, {96, 0});
    SyntheticInput::putFinger(1, {480, 0});
    SyntheticInput::moveFinger(0, {192, 0});
    SyntheticInput::moveFinger(1, {576, 0});
    SyntheticInput::liftFinger(0, {192, 0});
    SyntheticInput::liftFinger(1, {576, 0});
    EXPECT_THAT(happened(), ElementsAre("1 began 96-96, 2 began 480-480", "1 moved 96-192, 2 moved 480-576",
                                        "1 ended 192-192, 2 ended 576-576"));
}

TEST_F(WindowTest, OneFingerAtATimeIsTheFirstUntilItIsLifted) {
    // From now on only the first finger counts. The second one and the mouse are ignored while it
    // is down, and finger 1 stays ignored even after finger 0 is lifted. Only the newly placed
    // finger 2 is told again, as 3.
    window.setMultiTouch(false);
    SyntheticInput::putFinger(0, {96, 0});
    SyntheticInput::putFinger(1, {480, 0});
    SyntheticInput::press({7, 0});
    SyntheticInput::moveFinger(1, {576, 0});
    SyntheticInput::liftFinger(0, {96, 0});
    SyntheticInput::moveFinger(1, {480, 0});
    SyntheticInput::putFinger(2, {192, 0});
    SyntheticInput::liftFinger(1, {480, 0});
    SyntheticInput::release({7, 0});
    SyntheticInput::liftFinger(2, {192, 0});
    EXPECT_THAT(happened(), ElementsAre("1 began 96-96", "1 ended 96-96, 3 began 192-192", "3 ended 192-192"));
    window.setMultiTouch(true);
}

TEST_F(WindowTest, HidingItBreaksOffWhatIsPressed) {
    SyntheticInput::press({7, 0});
    SyntheticInput::minimise();
    SyntheticInput::minimise();
    SyntheticInput::restore();
    // Where the pointer was before depends on what ran earlier, so only the end of the first entry
    // is compared. The second minimising adds nothing.
    EXPECT_THAT(happened(), ElementsAre(testing::EndsWith("-7"), "0 gone 7-7", "inactive", "active"));
}

TEST_F(WindowTest, KeysOfAllKindsHaveTheirCodes) {
    for (const Key key : {Key::BACK, Key::ENTER, Key::BACKQUOTE, Key::LEFT, Key::DELETE, letterKey('C'), Key::TAB}) {
        SyntheticInput::key({.down = false, .keyCode = key, .shift = true});
        EXPECT_THAT(happened(), ElementsAre(concat("up ", static_cast<int>(key), " shift")));
    }
}

TEST(KeyCodes, TheConsolesKeyAndShortcutsAreFoundInEveryLayout) {
    // The code is what the layout yields, the scancode is where the key sits. A Latin letter goes
    // by its code, so the French A on the place of Q stays A. The Cyrillic letter goes by its
    // place and becomes V.
    const std::tuple<std::int32_t, SDL_Scancode, Key> keys[]{
        {'^', SDL_SCANCODE_GRAVE, Key::BACKQUOTE},  // German
        {U'²', SDL_SCANCODE_GRAVE, Key::BACKQUOTE}, // French
        {'a', SDL_SCANCODE_Q, letterKey('A')},      // French
        {U'м', SDL_SCANCODE_V, letterKey('V')},     // Russian
        {U'ö', SDL_SCANCODE_SEMICOLON, Key::NONE},
    };
    for (const auto& [code, place, key] : keys)
        EXPECT_EQ(keyOfSystem(code, place), key) << code;
}

TEST(KeyCodes, PunctuationNeitherMovesTheCaretNorDeletes) {
    // As characters '%' is 37 and '.' is 46, the numbers that Windows gives to the left arrow and
    // the delete key.
    for (const char sign : std::string_view("!\"#$%&'(-."))
        EXPECT_EQ(keyOfSystem(sign, SDL_SCANCODE_PERIOD), Key::NONE) << sign;
}

TEST_F(WindowTest, TellsItsNewSize) {
    const Size before = window.size();
    SyntheticInput::resize({800, 480});
    EXPECT_THAT(happened(), ElementsAre("800x480"));
    SyntheticInput::resize(before);
    window.poll();
}

TEST(FrameLoop, CallsThirtyFramesASecondAndServesTheDeviceBetweenThem) {
    int frames = 0;
    bool served = false;
    // The callback needs the loop before it is constructed, so it reaches it through a pointer
    // that is set before run().
    FrameLoop* running = nullptr;
    FrameLoop loop([&] {
        if (++frames == 7)
            running->stop();
    });
    running = &loop;
    // At 30 frames a second a frame is due every 33 ms, so some have come after 50 ms.
    const Subscription timer =
        DeviceLoop::instance().callAfter(std::chrono::milliseconds(50), [&] { served = frames > 0; });
    const auto start = std::chrono::steady_clock::now();
    loop.run();
    const auto time = std::chrono::steady_clock::now() - start;
    EXPECT_EQ(frames, 7);
    EXPECT_TRUE(served);
    // Seven frames have six gaps of 33.3 ms, which makes 200 ms. There is no upper limit, as a
    // busy machine may take longer.
    EXPECT_GE(time, std::chrono::milliseconds(200));
}

} // namespace quintfell
