/*
 * Makes text, input and text view controls from short YAML strings, sends them data, pointer
 * events or typed letters, and checks what becomes visible. Some results are read back as strings
 * or sizes, others as the area of ink the stage leaves in a small bitmap, where the same area
 * stands for the same letters. The fixture registers its text resources before a test makes a
 * control. Where a result depends on layout or focus, frames() has to run before it is read.
 */
#include "graphics/keyboard_node.h"
#include "tests/support/control_stage.h"
#include "tests/support/pixels.h"
#include "ui/label/ui_text.h"

namespace quintfell {

class LabelControls : public ControlStage {
protected:
    LabelControls() {
        TestResources::text("text_hello", "Hello");
        TestResources::text("text_bye", "Bye");
        TestResources::text("text_level", "Level {0}");
    }

    UIText& text(std::string_view keys) {
        return make<UIText>(concat("{type: ui/text, label: {width: 300, height: 20, autowidth: true}, ", keys, "}"));
    }

    // The keys in fieldKeys go inside the input format, those in keys beside it. Background and
    // border are off so that ink() counts letters alone, and the fixed name ties successive inputs
    // to one stored value.
    UIControlBase& input(std::string_view keys, std::string_view fieldKeys = "") {
        return make(concat("{type: ui/input, name: nick, input: {x: 500, width: 200, height: 40, background: false, ",
                           "border: false, ", fieldKeys, "}, ", keys, "}"));
    }

    // Opens a text view with room for one line.
    UIControlBase& view(std::string_view keys) {
        return make(
            concat("{type: ui/textview, view: {x: 500, width: 100, height: 30, fontsize: 20, background: false, ",
                   "border: false}, ", keys, "}"));
    }

    // The text goes into the YAML unquoted, so a caller passes '' to get an empty string.
    int inkOfView(std::string_view text) {
        view(concat("text: ", text));
        return ink();
    }

    int ink() { return coveredArea(drawToBitmap(stage, 200, 40)); }
};

TEST_F(LabelControls, ATextShowsWhatItIsGivenOrWhatThatNames) {
    // A key naming the text beats a literal one: res wins over text, but template wins over
    // templateRes. A pushed string is looked up as a resource if the control uses res or byres,
    // and an unknown name then shows nothing. UIStringDynamic and UIStringExt bypass that lookup.
    // A bool fills no placeholder, so "Level {0}" becomes "Level ".
    const struct {
        std::string_view keys;
        UIData data;
        std::string_view shown;
    } cases[] = {
        {"text: Hi", true, "Hi"},
        {"text: Hi", std::string("text_bye"), "text_bye"},
        {"text: Hi", 2.5, "2.5"},
        {"template: '{0} of {0}', templateRes: text_level", 7.0, "7 of 7"},
        {"templateRes: text_level", true, "Level "},
        {"res: text_hello, text: Hi", 7.0, "Hello"},
        {"text: text_hello, byres: true", std::string("text_bye"), "Bye"},
        {"res: text_hello, templateRes: text_level", std::string(), "Level "},
        {"res: text_hello", std::string("text_that_nobody_knows"), ""},
        {"res: text_hello", UIStringDynamic{"0:59"}, "0:59"},
        {"res: text_hello", UIStringExt{"Tom"}, "Tom"},
    };
    for (const auto& [keys, data, shown] : cases) {
        UIText& control = text(keys);
        control.update(data);
        EXPECT_EQ(control.text(), shown) << keys;
    }
}

TEST_F(LabelControls, ATextFollowsItsResourceAndIsMeasuredWhileItIsVisible) {
    UIText& control = text("res: text_hello");
    const double before = sizeOf(control).width;
    control.hide();
    TestResources::text("text_hello", "Hello, all of you");
    // Layout is requested while the text is hidden, so the unchanged width shows that a hidden
    // text is not measured again.
    window->needArrange();
    frames();
    EXPECT_EQ(sizeOf(control).width, before);
    control.show();
    frames();
    EXPECT_GT(sizeOf(control).width, 2 * before);

    // Markup must not count towards the width: the tagged Hello measures the same as the plain
    // one, within 1.
    TestResources::text("text_hello", "<u>Hello</u>");
    EXPECT_NEAR(sizeOf(text("res: text_hello, html: true")).width, before, 1);
}

TEST_F(LabelControls, AHiddenTextHasNoLettersAndShowsItsLatestAgain) {
    UIText& control = text("text: Hi");
    // Reads the letters from the field that draws them, because the control keeps its text while
    // that field is empty.
    const auto letters = [&] { return dynamic_cast<TextField&>(*control.node().children().at(0)).shownText(); };
    control.hide();
    push(control, "Bye");
    EXPECT_EQ(letters(), "");
    control.show();
    EXPECT_EQ(letters(), "Bye");
    window->setVisibleByParent(false);
    EXPECT_EQ(letters(), "");
    window->setVisibleByParent(true);
    EXPECT_EQ(letters(), "Bye");
}

TEST_F(LabelControls, ALabelKeepsItsOwnTextWhenItIsHiddenAndShown) {
    UIControlBase& control = make("{type: ui/text, label: {x: 500, width: 100, height: 20, text: Mine}}");
    const int before = ink();
    EXPECT_GT(before, 0);
    control.hide();
    EXPECT_EQ(ink(), 0);
    control.show();
    EXPECT_EQ(ink(), before);
}

TEST_F(LabelControls, AnInputKeepsItsTextForTheNextWindow) {
    input("defaultText: text_hello");
    EXPECT_GT(ink(), 0);
    tap({100, 20});
    KeyboardNode::focused()->onText("Tom");
    tap({100, 300});
    EXPECT_EQ(globals.getInputTextValue("nick"), "Tom");

    // The second input has the same name and a stored value, yet stays blank because showLastText
    // is false.
    input("showLastText: false");
    EXPECT_EQ(ink(), 0);
    UIControlBase& again = input("showLastText: true");
    again.update(UISize{400, 50});
    frames();
    EXPECT_EQ(sizeOf(again), (Size{400, 50}));
    // The first tap at x=100 hit a field 200 wide, which therefore ends at 300 at the latest. A
    // hit at 390 needs the touch area to follow the new width of 400.
    tap({390, 20});
    KeyboardNode::focused()->onText("my");
    // Closing the window stores the value without a tap elsewhere. The typed "my" is appended to
    // the restored "Tom", giving "Tommy".
    UIWindow::end(window);
    EXPECT_EQ(globals.getInputTextValue("nick"), "Tommy");
}

TEST_F(LabelControls, AnInputAsksForTheFocusWhenItAppearsAndLosesItWhenItGoes) {
    UIControlBase& field = input("visible: false", "askForFocus: true");
    frames();
    EXPECT_FALSE(KeyboardNode::focused());
    // Hiding comes first because it leaves the field hidden, so show() in the second round is an
    // appearance again. The cast to void gives both branches of the conditional the same type.
    for (const bool covers : {false, true}) {
        field.show();
        frames();
        EXPECT_TRUE(KeyboardNode::focused());
        covers ? void(open("{}", "window_above")) : field.hide();
        frames();
        EXPECT_FALSE(KeyboardNode::focused());
    }
}

TEST_F(LabelControls, ATextViewShowsWhatItIsGivenOrWhatThatNames) {
    // An empty push keeps a literal text, but with byres it is taken as an empty name and blanks
    // the view.
    const struct {
        std::string_view keys;
        const char* pushed;
        std::string_view shown;
    } cases[] = {
        {"text: Hello", "Bye", "Bye"},
        {"text: Hello", "", "Hello"},
        {"text: text_hello, byres: true", "text_bye", "Bye"},
        {"text: text_hello, byres: true", "", "''"},
    };
    for (const auto& [keys, pushed, shown] : cases) {
        // ink() draws the whole stage, so the reference is measured before the view under test is
        // made.
        const int expected = inkOfView(shown);
        push(view(keys), pushed);
        EXPECT_EQ(ink(), expected) << keys << " and " << pushed;
    }

    // Toggling the parent's visibility must not reveal a control that is hidden by its own key.
    UIControlBase& hidden = view("text: Hello, visible: false");
    window->setVisibleByParent(false);
    window->setVisibleByParent(true);
    EXPECT_FALSE(hidden.visible());
    EXPECT_EQ(ink(), 0);
}

TEST_F(LabelControls, ATextViewIsDraggedByWholeLines) {
    // The view has room for one line. Dragging up by 50 passes One and the blank line after it and
    // stops at Three; dragging down from the top leaves One in place.
    const struct {
        std::string_view swipeable;
        double drag;
        std::string_view shown;
    } cases[] = {{"true", -50, "Three"}, {"true", 50, "One"}, {"false", -50, "One"}};
    for (const auto& [swipeable, drag, shown] : cases) {
        const int expected = inkOfView(shown);
        // The raw string hands \n to YAML as an escape, and the double quotes make YAML turn it
        // into a line break.
        UIControlBase& control = view(concat(R"(text: "One\n\nThree\n\nFive", swipeable: )", swipeable));
        EXPECT_EQ(sizeOf(control), (Size{100, 30}));
        control.update(UISize{200, 30});
        frames();
        EXPECT_EQ(sizeOf(control), (Size{200, 30}));
        mouse(PointerPhase::BEGAN, {150, 20});
        mouse(PointerPhase::MOVED, {150, 20 + drag / 2});
        mouse(PointerPhase::ENDED, {150, 20 + drag});
        EXPECT_NEAR(ink(), expected, expected / 10.0) << shown;
    }
}

} // namespace quintfell
