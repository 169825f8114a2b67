/*
 * Builds bars, arrows and sectors from descriptions, sets their progress and reads the result back
 * as letters or as covered quarters. Progress::create() picks the kind by the key that holds the
 * description, and the object's node is then moved and drawn. Pictures are registered under their
 * ids before the object that names them is made. Two tests go further and change the description
 * or the picture behind an object that already exists.
 */
#include "core/serialization/json.h"
#include "display/progress/progress.h"
#include "display/progress/progress_sector_render.h"
#include "tests/support/letters.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

#include <cmath>

namespace quintfell {

using testing::ElementsAre;

// The kind is the key of the outer map, such as "progressarrow", and the description is its value.
static std::unique_ptr<Progress> make(const char* kind, ValueMap description) {
    return Progress::create(Archive(ValueMap{{kind, std::move(description)}}));
}

TEST(Progress, ABarLiesOnItsBackgroundInsideThePadding) {
    TestResources::picture("back", letterBitmap({"b"}));
    TestResources::picture("fill", letterBitmap({"x"}));
    // The x lies beside the "progressbar" entry, not in it. It shifts what is drawn by one pixel
    // but leaves the bounds at zero.
    const auto progress = Progress::create(Archive(ValueMap{{"progressbar", ValueMap{{"background", "back"},
                                                                                     {"center", "fill"},
                                                                                     {"width", 6},
                                                                                     {"height", 3},
                                                                                     {"hpadding", 1},
                                                                                     {"vpadding", 1}}},
                                                            {"x", 1}}));
    EXPECT_EQ(progress->bounds(), (Rectangle{0, 0, 6, 3})) << "wherever it stands";
    // Padding leaves 6 - 2 = 4 pixels for the filling, so one half is two of them.
    progress->setProgress(0, 0.5);
    EXPECT_THAT(drawLetters(progress->node(), 8, 3), ElementsAre(" bbbbbb ", " bxxbbb ", " bbbbbb "));
    // Progress above one is drawn as full, and NaN is drawn as empty.
    progress->setProgress(0, 7);
    EXPECT_EQ(drawLetters(progress->node(), 8, 3)[1], " bxxxxb ");
    progress->setProgress(0, std::nan(""));
    EXPECT_EQ(drawLetters(progress->node(), 8, 3)[1], " bbbbbb ");

    // The same id now has a picture without frames. Nothing is called on the bar, yet its
    // background must be gone at the next drawing.
    TestResources::picture("back", letterBitmap({"c"}), ValueMap{{"frames", Value::List{}}});
    EXPECT_EQ(drawLetters(progress->node(), 8, 3)[0], "        ");
}

TEST(Progress, MayGetAnotherDescriptionAndOtherPictures) {
    for (const char* letter : {"a", "b", "x"})
        TestResources::picture(letter, letterBitmap({letter}));
    const auto progress = make("progressbar", ValueMap{{"center", "x"}, {"width", 4}, {"height", 1}});
    progress->setProgress(0, 1);
    EXPECT_EQ(drawLetters(progress->node(), 6, 1)[0], "xxxx  ");
    // This takes the inner description directly, without the key for the kind. The progress of 1
    // set earlier survives, so the new filling covers all four pixels inside the padding.
    progress->serialize(
        Archive(ValueMap{{"center", "a"}, {"width", 6}, {"height", 1}, {"hpadding", 1}, {"background", "b"}}));
    EXPECT_EQ(drawLetters(progress->node(), 6, 1)[0], "baaaab");
    progress->updateBg("x");
    EXPECT_EQ(drawLetters(progress->node(), 6, 1)[0], "xaaaax");
    // The padding stays as well: the same four pixels now show one "b" and three "a", and the
    // border is gone.
    progress->update("", "b", "a", "");
    EXPECT_EQ(drawLetters(progress->node(), 6, 1)[0], " baaa ");
}

TEST(Progress, AnArrowTurnsBetweenItsAngles) {
    TestResources::picture("needle", letterBitmap({"abcd"}));
    const auto progress = make("progressarrow", ValueMap{{"arrow", "needle"}});
    progress->node().move(4, 4);
    // Full progress turns the needle by 180 degrees around (4, 4), so it reaches left and its row
    // lies just above the origin.
    EXPECT_EQ(drawLetters(progress->node(), 8, 8)[3], "dcba    ") << "full until it is told otherwise";
    progress->setProgress(0, 0.5);
    // Half of the way is 90 degrees clockwise. The needle hangs down from the origin, in the
    // column to the left of it.
    const Letters rows = drawLetters(progress->node(), 8, 8);
    EXPECT_EQ((std::string{rows[4][3], rows[5][3], rows[6][3], rows[7][3]}), "abcd");

    const auto turned = make("progressarrow", ValueMap{{"arrow", "needle"}, {"anglemin", -90}, {"anglemax", 90}});
    // Halfway between -90 and 90 is 0, which leaves the needle as it was drawn.
    turned->setProgress(0, 0.5);
    EXPECT_EQ(drawLetters(turned->node(), 4, 1)[0], "abcd");
}

TEST(Progress, ASectorOpensFromItsStartAngle) {
    TestResources::picture("disc", Bitmap{10, 10, std::vector<std::uint8_t>(400, 255)});
    struct Case {
        ValueMap description;
        double progress;
        Letters quarters; // quarters of the picture, with "a" where the sector covers them
    };
    const auto range = [](double start, double end) { return ValueMap{{"anglestart", start}, {"angleend", end}}; };
    // Angles are counted from the right with 90 pointing up, so 90 to 0 is the upper right
    // quarter. By default the lower half opens from the left. A range of 0 to 360 opens clockwise:
    // its first quarter is the lower right one. With the centre moved by (5, -5) to the upper
    // right corner, the lower left quarter around it covers the whole picture.
    for (Case expected : {
             Case{{}, 1, {"  ", "aa"}},
             Case{{}, 0.5, {"  ", "a "}},
             Case{{{"centerDx", 5}, {"centerDy", -5}}, 0.5, {"aa", "aa"}},
             Case{range(180, 0), 0.5, {"a ", "  "}},
             Case{range(90, 0), 1, {" a", "  "}},
             Case{range(0, 360), 0.25, {"  ", " a"}},
             Case{range(-180, 180), 1, {"aa", "aa"}},
             Case{range(0, 360), 1, {"aa", "aa"}},
             Case{range(90, 90), 1, {"  ", "  "}},
         }) {
        expected.description.set("frame", "disc");
        const auto progress = make("progresssector", expected.description);
        progress->setProgress(0, expected.progress);
        const Bitmap bitmap = drawToBitmap(progress->node(), 10, 10);
        Letters quarters{"  ", "  "};
        // Pixels 2 and 7 lie well inside their quarters, away from the edges of the sector.
        for (const int row : {0, 1})
            for (const int column : {0, 1})
                if (bitmap.at(2 + column * 5, 2 + row * 5)[3] == 255)
                    quarters[row][column] = 'a';
        EXPECT_EQ(quarters, expected.quarters) << writeJson(expected.description);
    }
}

TEST(Progress, ASectorMayBeStretchedAndOpenElsewhere) {
    ProgressSectorRender sector;
    const Frame dot = letterFrame({"a"});
    sector.setResources({}, dot, {});
    sector.setRange(-180, 0);
    sector.setProgress(0, 1);
    sector.setSize(4, 4);
    EXPECT_THAT(drawLetters(sector, 5, 5), ElementsAre("     ", "     ", "aaaa ", "aaaa ", "     "));
    // The offset is measured in the unstretched picture. Stretched four times, -0.25 becomes one
    // pixel upwards, so a third row is covered.
    sector.setCenterOffset({0, -0.25});
    EXPECT_THAT(drawLetters(sector, 5, 5), ElementsAre("     ", "aaaa ", "aaaa ", "aaaa ", "     "));

    Log log;
    // A range with NaN is logged as an error, while a range of zero is only a warning and leaves
    // the sector with empty bounds.
    sector.setRange(std::nan(""), 5);
    sector.setRange(5, 5);
    EXPECT_THAT(log.take(), ElementsAre("E [ProgressSectorRender][setAnglesRange] Error range of angles : [ NaN, 5 ] ",
                                        "W [ProgressSectorRender][updateProgress] Angle range is zero : [ 5, 5 ] "));
    EXPECT_TRUE(sector.getBounds().empty());
}

TEST(Progress, CapsLieAlongTheEdgesOfTheSector) {
    TestResources::picture("disc", letterBitmap(Letters(10, "aaaaaaaaaa")));
    // The cap is drawn for an edge that points up from the origin. It is turned around the origin, wherever the centre
    // of the sector is.
    TestResources::picture(
        "cap", letterBitmap({"c", "c", "c", "c"}),
        ValueMap{{"frames", Value::List{ValueMap{{"frameWidth", 1}, {"frameHeight", 4}, {"dy", -4}}}}});
    struct Case {
        double start;
        double end;
        Point tip;
    };
    // The tip depends on the end angle alone. An end of 0 turns the cap to the right, over the
    // pixels 5 to 8 of row 5; -90 turns it down to (4, 8), and 90 leaves it pointing up to (5, 1).
    for (const auto& [start, end, tip] : {Case{90, 0, {8, 5}}, Case{-180, 0, {8, 5}}, Case{-180, -90, {4, 8}},
                                          Case{180, 90, {5, 1}}, Case{-180, 90, {5, 1}}}) {
        const auto progress = make(
            "progresssector", ValueMap{{"frame", "disc"}, {"capEnd", "cap"}, {"anglestart", start}, {"angleend", end}});
        progress->node().move(5, 5);
        progress->setProgress(0, 1);
        const Letters rows = drawLetters(progress->node(), 10, 10);
        EXPECT_EQ(rows[static_cast<std::size_t>(tip.y)][static_cast<std::size_t>(tip.x)], 'c')
            << start << " to " << end;
    }
}

} // namespace quintfell
