/*
 * Draws progress bars into a strip of ten pixels and compares the strip with a string, one letter
 * for each pixel. shownByBar() registers the pictures for both caps and the centre, builds a bar
 * from the description and sets its progress, so a case differs only in description and progress.
 * The last test looks at the log instead of the pixels.
 */
#include "display/progress/progress.h"
#include "tests/support/letters.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

#include <numeric>

namespace quintfell {

// Returns the letters that a bar of ten pixels shows, from left to right or from top to bottom.
static std::string shownByBar(ValueMap description, double progress) {
    // A description without a type counts as horizontal here. A column needs its letters stacked,
    // one to a row, while a row needs them joined into a single string.
    const bool column = Value(description)["type"].text() == "vertical";
    for (const auto& [key, letters] :
         {std::pair<const char*, Letters>{"begin", {"a", "b"}}, {"center", {"x"}}, {"end", {"y", "z"}}}) {
        const std::string row = std::accumulate(letters.begin(), letters.end(), std::string());
        TestResources::picture(key, letterBitmap(column ? letters : Letters{row}));
        description.set(key, key);
    }
    description.set(column ? "height" : "width", 10);
    const auto bar = Progress::create(Archive(ValueMap{{"progressbar", description}}));
    bar->setProgress(0, progress);
    const Letters rows = drawLetters(bar->node(), column ? 1 : 10, column ? 10 : 1);
    return std::accumulate(rows.begin(), rows.end(), std::string());
}

TEST(ProgressBarRender, FillsWithCapsAndAStretchedCentre) {
    struct Case {
        double progress;
        const char* horizontal;
        const char* vertical;
        const char* cropped;
    };
    // At 0.2 two pixels are filled, too few for both caps, so each keeps its outer pixel: "a" and
    // "z". At 0.7 there are seven: two for each cap and three for the centre. A column fills from
    // the bottom, with the beginning still on top. The cropped bar is laid out at full length and
    // cut off, so its end cap appears last.
    for (const Case& expected : {
             Case{0, "          ", "          ", "          "},
             Case{0.2, "az        ", "        az", "ab        "},
             Case{0.4, "abyz      ", "      abyz", "abxx      "},
             Case{0.7, "abxxxyz   ", "   abxxxyz", "abxxxxx   "},
             Case{0.9, "abxxxxxyz ", " abxxxxxyz", "abxxxxxxy "},
             Case{1, "abxxxxxxyz", "abxxxxxxyz", "abxxxxxxyz"},
         }) {
        EXPECT_EQ(shownByBar({}, expected.progress), expected.horizontal);
        EXPECT_EQ(shownByBar({{"type", "vertical"}}, expected.progress), expected.vertical);
        EXPECT_EQ(shownByBar({{"type", "cropped"}}, expected.progress), expected.cropped);
    }
    // At zero progress an offset of 1 leaves both whole caps with one pixel of centre between
    // them, five pixels in all. The column stays empty with the same offset.
    EXPECT_EQ(shownByBar({{"progressOffset", 1}}, 0), "abxyz     ");
    EXPECT_EQ(shownByBar({{"progressOffset", 1}, {"type", "vertical"}}, 0), "          ");
    EXPECT_EQ(shownByBar({{"color", 0}}, 0.2), "??        ") << "black is no letter";
}

TEST(ProgressBarRender, WarnsOfABeginningThatItCannotShow) {
    Log log;
    // The order of the types decides the order of the two expected messages.
    for (const char* type : {"horizontal", "vertical"})
        Progress::create(Archive(ValueMap{{"progressbar", ValueMap{{"type", type}}}}))->setProgress(0.25, 1);
    EXPECT_THAT(log.take(),
                testing::ElementsAre("W [ProgressBarRender][setProgress] _begin: 0.25 will used as 0.0. ",
                                     "W [ProgressColumnRender][setProgress] _begin: 0.25 will used as 0.0. "));
}

} // namespace quintfell
