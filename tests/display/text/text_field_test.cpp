#include "core/serialization/archive.h"
#include "display/text/label.h"
#include "graphics/caps.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

#include <cmath>

namespace quintfell {

namespace {

TextField::Look look(double width = 200, double height = 30) {
    TextField::Look look;
    look.style.font = "DejaVu Sans";
    look.style.size = 20;
    look.width = width;
    look.height = height;
    return look;
}

// Returns a label in the look of the tests, changed by the settings.
std::unique_ptr<Label> describedLabel(const ValueMap& settings) {
    TestResources::description("font_default", ValueMap{{"name", "DejaVu Sans"}});
    TestResources::description("font_mono", ValueMap{{"name", "DejaVu Sans Mono"}});
    ValueMap description{{"width", 200}, {"height", 30}, {"fontsize", 20}};
    for (const auto& [key, value] : settings)
        description.set(key, value);
    return Label::create(Archive(description));
}

double widthOf(const char* text, const char* font = "DejaVu Sans") {
    TextStyle style = look().style;
    style.font = font;
    return TextLayout({text, {}}, style).bounds().width;
}

} // namespace

TEST(TextField, AsksForALayoutOnlyWhenItsSizeMayHaveChanged) {
    TextField::Look growing = look();
    growing.autoSize = true;
    TextField fixed(look());
    TextField free(growing);
    EXPECT_FALSE(fixed.update("text"));
    EXPECT_TRUE(free.update("text"));
    EXPECT_FALSE(free.update("text"));
    for (TextField* field : {&fixed, &free}) {
        EXPECT_TRUE(field->updateHtml("text"));
        EXPECT_FALSE(field->updateHtml("text"));
    }
    EXPECT_TRUE(free.update("text"));
}

// Each "t" in place of an "l" makes the text a little wider. The limit is a quarter of the font size, which is 5.
TEST(TextField, ReportsADynamicTextWhenItsWidthDriftedFar) {
    TextField::Look automatic = look();
    automatic.autoWidth = true;
    TextField field(automatic);
    field.setDynamic(true);
    EXPECT_TRUE(field.update("lllll"));
    const double reserved = field.bounds().width;
    EXPECT_EQ(reserved, 4 + std::floor(widthOf("lllll") + 5 + 0.5));
    EXPECT_FALSE(field.update("tllll"));
    EXPECT_FALSE(field.update("ttlll"));
    EXPECT_EQ(field.bounds().width, reserved);
    EXPECT_TRUE(field.update("tttll"));
    EXPECT_GT(field.bounds().width, reserved);

    field.setDynamic(false);
    field.update("lllll");
    EXPECT_EQ(field.bounds().width, 4 + std::floor(widthOf("lllll") + 0.5));
}

TEST(TextField, GrowsWithItsText) {
    const auto label = describedLabel({{"width", 60}, {"autosize", true}});
    Label& field = *label;
    field.update("one");
    const double line = field.bounds().height;
    field.update("one\ntwo unbelievablylong");
    EXPECT_GT(field.bounds().height, 3.9 * line);
    EXPECT_EQ(field.bounds().width, 60);

    field.setTransform(Transform::compose(5, 6, 0, 2, 1, 1));
    EXPECT_EQ(field.bounds().x, 5);
    EXPECT_EQ(field.bounds().width, 120);
}

TEST(TextField, ShortensALongWordToo) {
    for (const int lines : {1, 2}) {
        const auto label = describedLabel({{"width", 100}, {"height", 50}, {"lines", lines}});
        label->update("Mia");
        const double line = label->textBounds().height;
        for (const char* name : {"Wilhelmina Marigold Butterworth-Hollow", "wilhelmina.butterworth@hollow.example"}) {
            label->update(name);
            EXPECT_LE(label->textBounds().width, 96) << name;
            EXPECT_EQ(label->textBounds().height, lines * line) << name;
        }
    }
}

TEST(TextField, SetsALineSmallerThatWouldBeTooWide) {
    const auto label = describedLabel({{"autowidth", true}, {"maxWidth", 60}});
    label->update("1");
    EXPECT_EQ(label->bounds().width, 4 + std::floor(widthOf("1") + 0.5));
    label->update("2147483647");
    EXPECT_NEAR(label->bounds().width, 64, 2);
    label->updateHtml("<font size='30'>2147483647</font>");
    EXPECT_NEAR(label->bounds().width, 64, 2);
}

TEST(TextField, ShowsATextInOneFontWhenItsOwnLacksALetter) {
    constexpr const char* HEBREW = "iii \u05D0";
    const auto label = describedLabel({{"fontref", "font_mono"}, {"autowidth", true}, {"fallback", true}});
    Label& field = *label;
    const auto boxFor = [](double text) { return 4 + std::floor(text + 0.5); };
    field.update(HEBREW);
    EXPECT_EQ(field.bounds().width, boxFor(widthOf(HEBREW, "Arial")));
    field.setFontFallback(false);
    EXPECT_EQ(field.bounds().width, boxFor(widthOf(HEBREW, "DejaVu Sans Mono")));
    field.setFontFallback(true);
    field.update("iii");
    EXPECT_EQ(field.bounds().width, boxFor(widthOf("iii", "DejaVu Sans Mono")));
}

TEST(TextField, DrawsItsTextWhereItsAlignmentSays) {
    const struct {
        ValueMap settings;
        double left, right, top, bottom; // the text must lie within these edges of a box of 100 by 100
    } cases[] = {
        {{}, 0, 40, 0, 40},
        {{{"x", 30}, {"y", 60}}, 30, 70, 55, 100},
        {{{"align", "center"}, {"valign", "center"}}, 35, 65, 35, 65},
        {{{"align", "right"}, {"valign", "bottom"}}, 60, 100, 60, 100},
    };
    for (const double scale : {1.0, 1.5})
        for (auto [settings, left, right, top, bottom] : cases) {
            settings.set("width", 100);
            settings.set("height", 100);
            const auto label = describedLabel(settings);
            label->update("\u2588");
            const int side = static_cast<int>(100 * scale);
            const Rectangle shown = shownArea(drawToBitmap(label->node(), side, side, scale));
            EXPECT_FALSE(shown.empty());
            EXPECT_GE(shown.x, left * scale);
            EXPECT_LE(shown.right(), right * scale);
            EXPECT_GE(shown.y, top * scale);
            EXPECT_LE(shown.bottom(), bottom * scale);
        }
}

TEST(TextField, LooksAsItsDescriptionSays) {
    const auto drawn = [](ValueMap settings) {
        settings.set("text", "\u2588 AVAV\nx");
        settings.set("height", 70);
        return drawToBitmap(describedLabel(settings)->node(), 210, 80);
    };
    const Bitmap plain = drawn({});
    EXPECT_EQ(pixelAt(plain, 8, 12), Pixel{0xFFFFFFFF});
    EXPECT_EQ(pixelAt(drawn({{"color", 0xFF0000}}), 8, 12), Pixel{0xFF0000FF});
    EXPECT_EQ(shownArea(drawn({{"leading", 10}})).height, shownArea(plain).height + 10);
    EXPECT_LT(shownArea(drawn({{"kerning", true}})).width, shownArea(plain).width);
    EXPECT_GT(coveredArea(drawn({{"underline", true}})), coveredArea(plain));
    EXPECT_GE(shownArea(drawn({{"border", true}})).width, 200);
    EXPECT_FALSE(describedLabel({})->node().touchable());
    EXPECT_TRUE(describedLabel({{"touchable", true}})->node().touchable());
}

TEST(TextField, MayChangeItsLookWhileItIsShown) {
    const auto label = describedLabel({{"text", "\u2588 AVAV\nx"}, {"height", 100}});
    const auto shown = [&] { return shownArea(drawToBitmap(label->node(), 210, 110)); };
    const Rectangle plain = shown();
    EXPECT_NEAR(label->textBounds().height, plain.height, 20);
    label->setHAlign(TextAlign::RIGHT);
    EXPECT_GT(shown().x, plain.x + 50);
    EXPECT_GT(label->textBounds().x, 50);
    label->setVAlign(VerticalAlign::BOTTOM);
    EXPECT_GT(shown().y, plain.y + 20);
    label->setLeading(10);
    EXPECT_EQ(shown().height, plain.height + 10);
    label->setKerning(true);
    EXPECT_LT(shown().width, plain.width);

    int layouts = 0;
    const Subscription updated = label->setOnResUpdateCallBack([&] { ++layouts; });
    label->setAutoWidth(false);
    EXPECT_EQ(label->bounds().width, 200);
    label->setAutoWidth(true);
    EXPECT_LT(label->bounds().width, 150);
    EXPECT_EQ(layouts, 1);
}

TEST(TextField, StandsOutForAuthorsWhereItDoesNotFit) {
    Caps::highlightTextThatDoesntFit = true;
    const auto label = describedLabel({{"width", 60}});
    Caps::highlightTextThatDoesntFit = false;
    const std::pair<const char*, std::uint32_t> cases[] = {{"\u2588", 0xFFFFFFFF},
                                                           {"\u2588\u2588\u2588\u2588\u2588", 0xFF2DFAFF}};
    for (const auto& [text, color] : cases) {
        label->update(text);
        EXPECT_EQ(pixelAt(drawToBitmap(label->node(), 60, 30), 8, 12), Pixel{color});
    }
}

// Texts are drawn on whole pixels, so a text between two pixels looks the same as on one.
TEST(TextField, StaysCrispBetweenPixelsAndComesBackAfterALostContext) {
    DisplayNode tree;
    TextField field(look());
    field.update("Quintfell");
    field.attachTo(tree);
    field.move(3, 4);
    const Bitmap expected = drawToBitmap(tree, 200, 50);
    EXPECT_GT(coveredArea(expected), 100);

    field.move(3.3, 4.4);
    EXPECT_EQ(drawToBitmap(tree, 200, 50).pixels, expected.pixels);

    GpuDevice::instance().loseContext();
    GpuDevice::instance().restoreContext();
    EXPECT_EQ(drawToBitmap(tree, 200, 50).pixels, expected.pixels);

    field.update("");
    EXPECT_EQ(coveredArea(drawToBitmap(tree, 200, 50)), 0);
}

TEST(TextField, IsDrawnAnewForAWindowOfAnotherSize) {
    TextField field(look());
    field.update("Quintfell");
    drawToBitmap(field, 200, 50);
    TextField fresh(look());
    fresh.update("Quintfell");
    EXPECT_EQ(drawToBitmap(field, 400, 100, 2).pixels, drawToBitmap(fresh, 400, 100, 2).pixels);
}

} // namespace quintfell
