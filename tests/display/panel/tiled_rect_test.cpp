/*
 * Builds TiledRect panels from descriptions, mostly on top of a shared style, and checks what they
 * draw. The fixture registers the style and its pictures before each test. The tests cover
 * overriding, tint, holes, strips that use up the height, and pictures that arrive late or are
 * reloaded.
 */
#include "display/panel/tiled_rect.h"
#include "tests/support/letters.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

// Has a panel with a header "h" and a body of "b" below a row of "a". The body reaches one pixel further up and to the
// left. All pieces are one pixel in size.
class TiledRects : public testing::Test {
protected:
    TiledRects() {
        for (const char* letter : {"a", "b", "c", "f", "h"})
            TestResources::picture(letter, letterBitmap({letter}));
        TestResources::description("panel", ValueMap{{"tl", "a"},
                                                     {"tc", "a"},
                                                     {"ml", "b"},
                                                     {"mc", "b"},
                                                     {"vertical", "stretch"},
                                                     {"horizontal", "stretch"},
                                                     {"adjustment", ValueMap{{"left", 1}, {"top", 1}}},
                                                     {"header", ValueMap{{"tl", "h"}, {"tc", "h"}}}});
    }

    // With x at 1, column 0 of the drawings lies left of the panel and shows the body's reach
    // beyond its edge. Both keys are set last and so replace what the caller gave for them.
    static std::unique_ptr<TiledRect> make(ValueMap description) {
        description.set("style", "panel");
        description.set("x", 1);
        return TiledRect::create(Archive(std::move(description)));
    }
};

TEST_F(TiledRects, TheDescriptionOverridesItsStyleKeyByKey) {
    // The adjustment is merged key by key: left becomes 0 while top stays 1 from the style. So the
    // body's first row lies over the header, and aaa appears where hhh would be.
    const auto panel = make({{"mc", "c"},
                             {"width", 3},
                             {"adjustment", ValueMap{{"left", 0}}},
                             {"footer", ValueMap{{"tl", "f"}, {"tc", "f"}}}});
    // The described width 3 wins over 100; the height isn't described, so 5 applies.
    panel->setSize(100, 5);
    EXPECT_THAT(drawLetters(panel->node(), 5, 6), ElementsAre(" aaa ", " bcc ", " bcc ", " bcc ", " fff ", "     "));
    EXPECT_EQ(panel->bounds(), (Rectangle{0, 0, 3, 5})) << "wherever it stands";
}

TEST_F(TiledRects, TheDescriptionGivesTintOpacityAndReach) {
    TestResources::picture("white", {1, 1, {255, 255, 255, 255}});
    // Colours are multiplied by the opacity: red at 0.5 becomes 0x80000080, with 128 for both red
    // and alpha. A described height of 0 counts as given: 0 plus a reach of 2 makes 2 rows, where
    // the 2 from setSize() would make 4.
    const struct {
        ValueMap description;
        Rectangle area;
        std::uint32_t pixel;
    } cases[] = {
        {{}, {0, 0, 2, 2}, 0xFFFFFFFF},
        {{{"alpha", 0.5}, {"color", 0xFF0000}}, {0, 0, 2, 2}, 0x80000080},
        {{{"height", 3}, {"y", 1}}, {0, 1, 2, 3}, 0xFFFFFFFF},
        {{{"adjustment", ValueMap{{"right", 1}, {"bottom", 2}}}}, {0, 0, 3, 4}, 0xFFFFFFFF},
        {{{"adjustment", ValueMap{{"bottom", 2}}}, {"height", 0}}, {0, 0, 2, 2}, 0xFFFFFFFF},
    };
    // Copies the case, because the description is extended here.
    for (auto [description, area, pixel] : cases) {
        description.set("mc", "white");
        const auto panel = TiledRect::create(Archive(description));
        panel->setSize(2, 2);
        const Bitmap bitmap = drawToBitmap(panel->node(), 5, 5);
        EXPECT_EQ(shownArea(bitmap), area);
        EXPECT_EQ(pixelAt(bitmap, 1, 1), Pixel{pixel});
    }
}

TEST_F(TiledRects, TheHoleIsCutWhereThePanelHasIt) {
    const auto panel = make({{"adjustment", ValueMap{{"top", 0}}}});
    // The hole is measured from the panel's corner, not the body's. With the panel at x 1, it
    // takes columns 2 and 3 of row 3.
    panel->setSize(4, 5, Rectangle{1, 3, 2, 1});
    EXPECT_THAT(drawLetters(panel->node(), 6, 5), ElementsAre(" hhhh ", "aaaaa ", "bbbbb ", "bb  b ", "bbbbb "));
    // A size without a hole closes the old one.
    panel->setSize(4, 5);
    EXPECT_EQ(drawLetters(panel->node(), 6, 5)[3], "bbbbb ");
}

TEST_F(TiledRects, StripsThatFillThePanelLeaveNoBody) {
    const auto panel = make({{"footer", ValueMap{{"tl", "f"}, {"tc", "f"}}}});
    // Header and footer need 2 rows, more than the 1 asked for. The body gets none, not even
    // through its adjustment.
    panel->setSize(2, 1);
    EXPECT_THAT(drawLetters(panel->node(), 4, 3), ElementsAre(" hh ", " ff ", "    "));
    EXPECT_EQ(panel->realHeight(), 2);
}

TEST_F(TiledRects, TellsOnceAllItsPicturesAreThereAndAfterEachReload) {
    TestResources::pending("late");
    const auto panel = make({{"mc", "late"}});
    int calls = 0;
    const Subscription updated = panel->setOnResUpdateCallBack([&] { ++calls; });
    panel->setSize(2, 3);
    // Reloads a picture that is there while late is still missing, which must neither call back
    // nor make the panel appear.
    TestResources::picture("h", letterBitmap({"h"}));
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(drawLetters(panel->node(), 3, 3)[2], "   ");
    TestResources::picture("late", letterBitmap({"c"}));
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(drawLetters(panel->node(), 3, 3)[2], "bcc");
    TestResources::picture("late", letterBitmap({"f"}));
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(drawLetters(panel->node(), 3, 3)[2], "bff");
}

TEST_F(TiledRects, KeepsItsLookUntilAllOfTheNextOneIsThere) {
    const auto panel = make({{"adjustment", ValueMap{{"top", 0}}}});
    panel->setSize(2, 3);
    const Letters before = drawLetters(panel->node(), 3, 3);
    TestResources::pending("late");
    // Both the header and the centre wait for late here. They must change together, so the old
    // look remains until it arrives.
    panel->serialize(Archive(ValueMap{{"style", "panel"},
                                      {"adjustment", ValueMap{{"top", 0}}},
                                      {"mc", "late"},
                                      {"header", ValueMap{{"tl", "late"}, {"tc", "late"}}}}));
    EXPECT_EQ(drawLetters(panel->node(), 3, 3), before);
    TestResources::picture("late", letterBitmap({"c"}));
    EXPECT_THAT(drawLetters(panel->node(), 3, 3), ElementsAre(" cc", "aaa", "bcc"));
}

} // namespace quintfell
