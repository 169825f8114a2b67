/*
 * Drives a console on a bare display node with keys, typed text, log writes and events, then reads
 * back its page, input line, stored messages and the clipboard. Keys go to the console first and
 * to the focused node second, while text goes straight to the focused node. The focus, the
 * clipboard and the event queue are process-wide, so a test must show the console before it types,
 * and must run the queue before it looks at the effects of an event.
 */
#include "app/tools/console.h"
#include "app/tools/message_level_details.h"
#include "core/console/console_events.h"
#include "core/scripts/executor.h"
#include "core/serialization/archive.h"
#include "core/text/string_utils.h"
#include "display/text/native_text_input_label.h"
#include "graphics/touch_dispatcher.h"
#include "platform/window/window.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

class ConsoleTest : public testing::Test {
protected:
    // Passes a key on, like the display root and the application do. Returns false if the console leaves it to others.
    bool press(const Keystroke& keystroke) {
        // The result tells only whether the console took the key; a focused node that gets it
        // afterwards doesn't change the answer.
        if (console.takeKeystroke(keystroke))
            return true;
        if (KeyboardNode* focused = KeyboardNode::focused())
            focused->onKeystroke(keystroke);
        return false;
    }

    bool press(Key key) { return press({.keyCode = key}); }

    void enter(std::string_view line) {
        // Nothing checks for a focused node here, so the console has to be shown first. The queue
        // is run at the end because commands travel as events.
        KeyboardNode::focused()->onText(line);
        press(Key::ENTER);
        EventsQueue::instance().processAll();
    }

    // The range is half open. COPYLOG lines carry no time stamp, so the text of a page starts with
    // the bare number that topNumber() parses.
    void writeNumbers(int begin, int end) {
        for (int number = begin; number < end; ++number)
            console.write(concat(number), MessageLevel::COPYLOG);
    }

    int topNumber() const { return StringUtils::safeParseInt(console.logView().page().text, -1); }

    Window& window = Window::instance();
    // Declared before the console, which is constructed on it and so must also be destroyed before
    // it.
    DisplayNode stage;
    Console console{stage, [] { return "the environment"; }};
};

TEST(MessageLevelDetailsTest, LinesAreStampedWithTheirTime) {
    using namespace MessageLevelDetails;
    EXPECT_EQ(formatBacklog(5, MessageLevel::ERROR, "lost"), "[E][5] lost");
    // 3,723,004 ms is 1 h, 2 min, 3 s and 4 ms. The next case shows that hours don't wrap at 24
    // but grow to a third digit.
    EXPECT_EQ(formatView(3'723'004, MessageLevel::ERROR, "lost"), "[01:02:03.004]lost");
    EXPECT_EQ(formatView(360'000'000, MessageLevel::WARNING, ""), "[100:00:00.000]");
}

TEST_F(ConsoleTest, TheLevelDecidesWhatIsKeptAndWhatIsShown) {
    console.write("quiet", MessageLevel::INFO);
    console.write("one\n\ntwo\r\n", MessageLevel::WARNING);
    console.write("copy", MessageLevel::COPYLOG);
    console.write("last", MessageLevel::ERROR);

    // The stored messages keep INFO and the raw line breaks but leave out COPYLOG; the page does
    // the reverse. Asking for 56 yields just the three there are.
    EXPECT_THAT(console.getFirstMessages(56), ElementsAre(EndsWith("] quiet"), EndsWith("two\r\n"), EndsWith("last")));
    EXPECT_THAT(console.getFirstMessages(1), ElementsAre(EndsWith("quiet")));
    EXPECT_THAT(console.getLastMessages(1), ElementsAre(EndsWith("last")));
    EXPECT_THAT(console.getLastMessages(-1), ElementsAre());

    const RichText page = console.logView().page();
    std::vector<std::pair<std::string, Color>> lines;
    for (const RichText::Span& span : page.spans)
        lines.emplace_back(page.text.substr(span.begin, span.end - span.begin), *span.color);
    using testing::Pair;
    // The warning splits at its line breaks into "one", "", "two" and "", each in the warning
    // colour, and only the first of them is stamped.
    EXPECT_THAT(lines, ElementsAre(Pair(EndsWith("]one"), 0xFBFB00), Pair("", 0xFBFB00), Pair("two", 0xFBFB00),
                                   Pair("", 0xFBFB00), Pair("copy", WHITE), Pair(EndsWith("]last"), 0xFB0000)));
}

TEST_F(ConsoleTest, TheViewScrollsAndFollowsOnlyFromItsEnd) {
    console.show();
    writeNumbers(0, 100);
    // At the end the top is 71, leaving the 29 numbers 71 to 99 below it. A page moves by 28, one
    // line less, so 70 goes to 42 and 14, then stops at 0 instead of going negative. Adding alt to
    // ctrl jumps to either end.
    const std::pair<Keystroke, int> steps[]{
        {{.keyCode = Key::PAGE_DOWN}, 71},
        {{.keyCode = Key::UP, .ctrl = true}, 70},
        {{.keyCode = Key::UP, .ctrl = true, .shift = true}, 42},
        {{.keyCode = Key::PAGE_UP}, 14},
        {{.keyCode = Key::PAGE_UP}, 0},
        {{.keyCode = Key::DOWN, .alt = true, .ctrl = true, .shift = true}, 71},
        {{.keyCode = Key::UP, .alt = true, .ctrl = true}, 0},
        {{.keyCode = Key::DOWN, .ctrl = true}, 1},
    };
    for (const auto& [keystroke, top] : steps) {
        press(keystroke);
        EXPECT_EQ(topNumber(), top);
    }
    // The view has left its end, so new lines must not move it.
    writeNumbers(100, 110);
    EXPECT_EQ(topNumber(), 1);
}

TEST_F(ConsoleTest, TheHistoryHoldsEveryLineAndStopsAtItsEnds) {
    console.show();
    for (const char* line : {"first", "", "third"})
        enter(line);
    // The walk starts behind the newest line, where DOWN has nothing to show. The empty line
    // counts as an entry, and both ends repeat themselves rather than wrap.
    const std::pair<Key, std::string_view> steps[]{{Key::DOWN, ""},      {Key::UP, "third"},  {Key::UP, ""},
                                                   {Key::UP, "first"},   {Key::UP, "first"},  {Key::DOWN, ""},
                                                   {Key::DOWN, "third"}, {Key::DOWN, "third"}};
    for (const auto& [key, shown] : steps) {
        press(key);
        EXPECT_EQ(console.input().text(), shown);
    }
}

TEST_F(ConsoleTest, OnlyATypedWordThatNobodyKnowsIsReported) {
    const Subscription known = answerConsole({{"known", [](const ConsoleCommand&) {}}});
    console.show();
    // This command is unknown too, but it wasn't typed, so it must not be reported. It waits in
    // the queue until the first enter() runs it.
    EvConsoleCommand::post("posted");
    for (const char* line : {"known", "  ", "Known secret"})
        enter(line);
    // Names are case-sensitive, and the report stops after the first word, so "secret" doesn't
    // reach the log.
    EXPECT_THAT(console.getLastMessages(9), ElementsAre(EndsWith("]  Unknown command: Known")));
}

TEST_F(ConsoleTest, TheLogAndARewrittenLineCanBeCopied) {
    // Kept alive through the test because its name is expected in the copied text.
    const Executor executor("Chores");
    console.write("quiet", MessageLevel::TRACE);
    console.show();
    enter("copylog debug");
    EXPECT_THAT(Window::clipboard(), testing::ContainsRegex("quiet\r\n.*Environment:\r\n.*the environment.*Chores"));
    EXPECT_THAT(console.logView().page().text, testing::Not(HasSubstr("Unknown")));

    postEvent<EvRewriteConsoleInput>("4711");
    EventsQueue::instance().processAll();
    press({.keyCode = letterKey('C'), .ctrl = true});
    EXPECT_EQ(Window::clipboard(), "4711");
}

TEST_F(ConsoleTest, ItKeepsTheKeyboardWhileItIsShown) {
    NativeTextInputLabel field(Archive(ValueMap{{"y", 500}, {"width", 100}, {"height", 20}}),
                               [](const std::string&) {});
    field.attachTo(stage);
    EXPECT_FALSE(press(Key::BACK));
    EXPECT_TRUE(press(Key::BACKQUOTE));

    const auto tapField = [this] {
        TouchDispatcher touches(stage);
        // Both phases go through one dispatcher, so that they form a single tap. The point (10,
        // 510) lies inside the field, which spans y 500 to 520.
        for (const PointerPhase phase : {PointerPhase::BEGAN, PointerPhase::ENDED})
            touches.dispatch(std::array{Pointer{.phase = phase, .place = {10, 510}}});
    };
    tapField();
    // The backquote is the character of the key that opens the console, so it must not land in the
    // input line.
    for (const char* typed : {"`", "a"})
        KeyboardNode::focused()->onText(typed);
    EXPECT_EQ(console.input().text(), "a");

    EXPECT_TRUE(press(Key::BACK));
    EXPECT_FALSE(console.visible());
    tapField();
    EXPECT_TRUE(field.hasFocus());

    postEvent<EvToggleConsole>(EvToggleConsole::SHOW);
    EventsQueue::instance().processAll();
    EXPECT_TRUE(console.input().hasFocus());
    EXPECT_EQ(console.input().text(), "");
}

} // namespace quintfell
