/*
 * Drives a text field by keys, text, touches and focus changes, and a scrolling text view by its
 * setters, and checks text, reports and pixels. The fixture's make() creates a field on a stage
 * and gives it the focus; its callback gathers the reported texts in "entered". Keys go straight
 * to the field, while touches go through a dispatcher for the stage. Text and hint have pure
 * colours, so a drawing shows which of them can be seen.
 */
#include "core/serialization/archive.h"
#include "display/text/native_text_input_label.h"
#include "display/text/native_text_view.h"
#include "graphics/touch_dispatcher.h"
#include "graphics/tree_painter.h"
#include "platform/window/window.h"
#include "tests/support/fake_clock.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

namespace quintfell {

using testing::ElementsAre;

namespace {

constexpr Color TEXT = 0xFF0000;
constexpr Color HINT = 0x00FF00;

Archive describe(const ValueMap& extra) {
    TestResources::description("font_default", ValueMap{{"name", "DejaVu Sans"}});
    ValueMap map{{"width", 200},        {"height", 70},    {"fontsize", 20}, {"align", "left"},
                 {"background", false}, {"border", false}, {"color", TEXT},  {"defaultTextColor", HINT}};
    for (const auto& [key, value] : extra)
        map.set(key, value);
    return Archive(map);
}

class NativeTextInputLabelTest : public testing::Test {
protected:
    void make(const ValueMap& extra = {}) {
        field = std::make_unique<NativeTextInputLabel>(describe(extra),
                                                       [this](const std::string& text) { entered.push_back(text); });
        field->attachTo(stage);
        field->takeFocus();
    }

    // Presses a key. "held" names the keys that are held at the same time: "^" is Ctrl, "+" is Shift.
    void press(Key key, std::string_view held = "") {
        Keystroke keystroke{.keyCode = key};
        keystroke.ctrl = held.find('^') != held.npos;
        keystroke.shift = held.find('+') != held.npos;
        field->onKeystroke(keystroke);
    }

    void touch(PointerPhase phase, Point place) {
        const Pointer pointer{Pointer::MOUSE, phase, place, place};
        dispatcher.dispatch(std::span(&pointer, 1));
    }

    // Counts the pixels of a colour, whatever their transparency.
    int count(Color color) const {
        const Bitmap bitmap = drawToBitmap(stage, 200, 70);
        int pixels = 0;
        for (int y = 0; y < bitmap.height; ++y)
            for (int x = 0; x < bitmap.width; ++x)
                pixels += (color == TEXT ? bitmap.at(x, y)[0] : bitmap.at(x, y)[1]) != 0;
        return pixels;
    }

    // The order of these members matters. The field is destroyed before the stage, the list that
    // its callback writes to and the clock, and the dispatcher needs the stage when it is made.
    FakeClock clock;
    std::vector<std::string> entered;
    DisplayNode stage;
    std::unique_ptr<NativeTextInputLabel> field;
    TouchDispatcher dispatcher{stage};
};

} // namespace

TEST_F(NativeTextInputLabelTest, IsWrittenIntoWithTheKeyboard) {
    using enum Key;
    // The "x" shows where the caret ended up and whether something was selected. A letter with a
    // combining accent goes with one BACKSPACE, so four of them remove that letter, the space, "e"
    // and "v". Ctrl moves and deletes by words together with the space after them: from the end of
    // "one two three", LEFT stops before "three" and BACKSPACE takes "two ". HOME leads to the
    // start of the line, and with Ctrl to the start of the text.
    const struct {
        const char* before;
        std::vector<std::pair<Key, const char*>> keys;
        const char* after; // the text after these keys and an "x"
    } cases[] = {
        {"abc", {}, "abcx"},
        {"abc", {{LEFT, ""}, {LEFT, ""}, {BACKSPACE, ""}}, "xbc"},
        {"abc", {{HOME, ""}, {RIGHT, ""}, {DELETE, ""}}, "axc"},
        {"na\u00EFve e\u0301", {{BACKSPACE, ""}, {BACKSPACE, ""}, {BACKSPACE, ""}, {BACKSPACE, ""}}, "na\u00EFx"},
        {"one two three", {{LEFT, "^"}, {BACKSPACE, "^"}}, "one xthree"},
        {"one two three", {{HOME, ""}, {DELETE, "^"}}, "xtwo three"},
        {"one two three", {{HOME, ""}, {RIGHT, "^"}, {RIGHT, "+^"}}, "one xthree"},
        {"abc", {{letterKey('A'), "^"}}, "x"},
        {"abc", {{HOME, "+"}, {END, ""}}, "abcx"},
        {"abc", {{LEFT, "+"}, {letterKey('X'), "^"}, {HOME, ""}, {letterKey('V'), "^"}}, "cxab"},
        {"abc", {{LEFT, "+"}, {letterKey('C'), "^"}, {letterKey('V'), "^"}, {letterKey('V'), "^"}}, "abccx"},
        {"one\ntwo", {{UP, ""}}, "onex\ntwo"},
        {"one\ntwo", {{HOME, ""}, {ENTER, ""}}, "one\n\nxtwo"},
        {"one\ntwo", {{HOME, "^"}, {DOWN, ""}}, "one\nxtwo"},
    };
    make({{"multiline", true}});
    for (const auto& [before, keys, after] : cases) {
        // Must put the caret at the end and drop the selection of the case before.
        field->setText(before);
        for (const auto& [key, held] : keys)
            press(key, held);
        field->onText("x");
        EXPECT_EQ(field->text(), after);
    }
}

TEST_F(NativeTextInputLabelTest, TakesNoMoreThanItMayHold) {
    make({{"maxChars", 5.9}});
    // The limit of 5.9 is cut to 5 and counts characters, not bytes. The line break becomes a
    // space in a field of one line, and the control character is dropped, so the comma is the
    // fifth.
    field->onText("\u00E4\u00F6\n\u00FC\x01, which is too long");
    EXPECT_EQ(field->text(), "\u00E4\u00F6 \u00FC,");
    press(Key::LEFT, "+");
    // The selected comma goes first, which leaves room for one character of the three.
    field->onText("123");
    EXPECT_EQ(field->text(), "\u00E4\u00F6 \u00FC1");
}

TEST_F(NativeTextInputLabelTest, ReportsWhatWasWritten) {
    make({{"defaultText", "name"}});
    field->onText("Mittens");
    press(Key::ENTER);
    EXPECT_TRUE(field->hasFocus());
    field->dropFocus();
    // ENTER reports and keeps the focus, and losing the focus reports once more.
    EXPECT_THAT(entered, ElementsAre("Mittens", "Mittens"));

    field->takeFocus();
    press(letterKey('A'), "^");
    press(Key::DELETE);
    field->dropFocus();
    EXPECT_EQ(entered.back(), "");
}

TEST_F(NativeTextInputLabelTest, ShowsAHintWhileItIsEmptyAndACaretWhileItHasTheFocus) {
    make({{"defaultText", "name"}});
    EXPECT_EQ(count(HINT), 0);
    EXPECT_GT(count(TEXT), 0);
    // The caret blinks: after half a second it is off, and nothing else has the text's colour.
    clock.advance(500);
    EXPECT_EQ(count(TEXT), 0);

    field->dropFocus();
    const int shortHint = count(HINT);
    EXPECT_GT(shortHint, 0);
    field->setDefaultText("another name");
    EXPECT_GT(count(HINT), shortHint);
    field->setText("Mittens");
    EXPECT_EQ(count(HINT), 0);
    EXPECT_GT(count(TEXT), 0);
}

TEST_F(NativeTextInputLabelTest, FollowsThePointerAndIsLeftByAPressElsewhere) {
    make();
    field->dropFocus();
    field->setText("one two");
    // Forgets the report that dropFocus() has caused, so that the list shows what the touches do.
    entered.clear();
    touch(PointerPhase::BEGAN, {1, 35});
    EXPECT_TRUE(field->hasFocus());
    // Dragging from the left edge to a place beyond the end selects the whole text, which "three"
    // then replaces.
    touch(PointerPhase::MOVED, {190, 35});
    touch(PointerPhase::ENDED, {190, 35});
    field->onText("three");
    EXPECT_EQ(field->text(), "three");
    touch(PointerPhase::BEGAN, {1, 35});
    field->onText("two or ");
    EXPECT_TRUE(entered.empty());
    // This place is outside the field, which is 200 wide. The press takes the focus away, and that
    // reports the text.
    touch(PointerPhase::BEGAN, {300, 35});
    EXPECT_THAT(entered, ElementsAre("two or three"));
}

TEST_F(NativeTextInputLabelTest, MayEndWhenItReports) {
    // The field is destroyed from within its own report, so it mustn't touch its members after the
    // callback.
    const auto destroy = [this](const std::string&) { field.reset(); };
    for (const bool byEnter : {true, false}) {
        field = std::make_unique<NativeTextInputLabel>(describe({{"askForFocus", true}}), destroy);
        field->onAppeared();
        ASSERT_TRUE(field->hasFocus());
        if (byEnter)
            press(Key::ENTER);
        else
            field->dropFocus();
        EXPECT_EQ(field, nullptr);
    }
}

// A long text is moved so that the caret can be seen at both ends of the text.
TEST_F(NativeTextInputLabelTest, ScrollsToItsCaret) {
    make();
    // The block is the one large mark in the text. It is in view with the caret at the end, and
    // after HOME the caret alone is left.
    field->setText(std::string(40, ' ') + "\u2588");
    EXPECT_GT(count(TEXT), 100);
    press(Key::HOME);
    EXPECT_LT(count(TEXT), 100);
    EXPECT_GT(count(TEXT), 0);
}

TEST(NativeTextView, ScrollsByWholeLinesAsFarAsItsLastOne) {
    NativeTextView view(describe({{"wordWrap", true}}));
    EXPECT_EQ(view.scrollV(), 20);
    view.setText("1\n2\n3\n4\n5\n6");
    // The position is rounded down to a multiple of 20 and kept between 20, the first line, and
    // 100: both 65 and 79.9 give 60.
    const std::pair<double, double> cases[] = {{65, 60}, {0, 20}, {-1e9, 20}, {79.9, 60}, {1e9, 100}};
    for (const auto& [wanted, scrolled] : cases) {
        view.setScrollV(wanted);
        EXPECT_EQ(view.scrollV(), scrolled) << wanted;
    }
    view.setText("1\n2\n3\n4\n5\n6");
    // Setting the text again keeps the position.
    EXPECT_EQ(view.scrollV(), 100);
    // Six lines fit into a height of 200, so the view goes back to the first one.
    view.updateSize(200, 200);
    EXPECT_EQ(view.scrollV(), 20);
}

} // namespace quintfell
