#include "display/text/text_field.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/pixels.h"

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

// Of these letters each is a little wider than the one before; a quarter of the font size is 5.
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
    TextField::Look growing = look(60);
    growing.autoSize = true;
    TextField field(growing);
    field.update("one");
    const double line = field.bounds().height;
    field.update("one\ntwo unbelievablylong");
    EXPECT_GT(field.bounds().height, 3.9 * line);
    EXPECT_EQ(field.bounds().width, 60);

    field.setTransform(Transform::compose(5, 6, 0, 2, 1, 1));
    EXPECT_EQ(field.bounds().x, 5);
    EXPECT_EQ(field.bounds().width, 120);
}

TEST(TextField, ShowsATextInOneFontWhenItsOwnLacksALetter) {
    constexpr const char* HEBREW = "iii \u05D0";
    TextField::Look automatic = look();
    automatic.style.font = "DejaVu Sans Mono";
    automatic.autoWidth = true;
    automatic.fontFallback = true;
    TextField field(automatic);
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
        TextAlign align;
        VerticalAlign verticalAlign;
        double left, right, top, bottom; // edges of the 100 by 100 box that the text comes close to, or nowhere near
    } cases[] = {
        {TextAlign::LEFT, VerticalAlign::TOP, 0, 40, 0, 40},
        {TextAlign::CENTER, VerticalAlign::CENTER, 35, 65, 35, 65},
        {TextAlign::RIGHT, VerticalAlign::BOTTOM, 60, 100, 60, 100},
    };
    for (const double scale : {1.0, 1.5})
        for (const auto& [align, verticalAlign, left, right, top, bottom] : cases) {
            TextField::Look placed = look(100, 100);
            placed.style.align = align;
            placed.verticalAlign = verticalAlign;
            TextField field(placed);
            field.update("\u2588");
            const int side = static_cast<int>(100 * scale);
            const Rectangle shown = shownArea(drawToBitmap(field, side, side, scale));
            EXPECT_FALSE(shown.empty());
            EXPECT_GE(shown.x, left * scale);
            EXPECT_LE(shown.right(), right * scale);
            EXPECT_GE(shown.y, top * scale);
            EXPECT_LE(shown.bottom(), bottom * scale);
        }
}

// What is drawn for the screen lies on its pixels: a text between two pixels looks as it does on one.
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

TEST(TextField, IsDrawnAnewForAWindowOfAnotherSizeAlsoWhenFrozen) {
    TextField field(look());
    field.update("Quintfell");
    field.freeze();
    drawToBitmap(field, 200, 50);
    const Bitmap frozen = drawToBitmap(field, 400, 100, 2);
    field.unfreeze();
    EXPECT_EQ(frozen.pixels, drawToBitmap(field, 400, 100, 2).pixels);
}

} // namespace quintfell
