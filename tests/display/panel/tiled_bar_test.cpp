/*
 * Draws TiledBar at several lengths and compares the pixels with the size it reports.
 */
#include "display/panel/tiled_bar.h"
#include "tests/support/letters.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(TiledBar, RepeatsWholeCentresBetweenItsCaps) {
    TestResources::picture("left", letterBitmap({"ab", "cd"}));
    TestResources::picture("center", letterBitmap({"xyz"}));
    TestResources::picture("right", letterBitmap({"kl"}));
    struct Case {
        double length;
        const char* center;
        const char* shown;
    };
    // Length 8 leaves 4 pixels between the caps, and 4 / 3 = 1.33 gives one centre; 8.5 leaves
    // 4.5, and 1.5 gives two. The caps stay whole even at 3.
    for (const auto& [length, center, shown] :
         {Case{8, "center", "abxyzkl     "}, Case{8.5, "center", "abxyzxyzkl  "}, Case{3, "center", "abkl        "},
          Case{8, "", "ab    kl    "}, Case{3, "", "abkl        "}}) {
        TiledBar bar;
        bar.serialize(Archive(ValueMap{{"left", "left"}, {"center", center}, {"right", "right"}, {"width", length}}));
        EXPECT_EQ(drawLetters(bar.node(), 12, 1)[0], shown) << length;
        // The length asked for is reported, not the drawn one: 8.5 against 10 pixels.
        EXPECT_EQ(bar.width(), length);
        EXPECT_EQ(bar.height(), 2);
    }
}

} // namespace quintfell
