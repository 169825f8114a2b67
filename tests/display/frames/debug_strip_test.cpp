/*
 * Checks the row of frames that DebugStrip draws and the single frame below it, which promote()
 * changes.
 */
#include "display/frames/debug_strip.h"
#include "tests/support/letters.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(DebugStrip, ShowsAllFramesInARowAndOneBelow) {
    Value::List frames;
    for (const int x : {0, 2, 4})
        frames.push_back(
            ValueMap{{"frameX", x}, {"frameWidth", 2}, {"frameHeight", 3}, {"boundWidth", 2 + x}, {"boundHeight", 3}});
    TestResources::picture("film", letterBitmap(Letters(3, "aabbcc")), ValueMap{{"frames", frames}});
    DebugStrip strip("film");
    const auto single = [&] { return drawLetters(strip, 2, 203)[202][1]; }; // a pixel that the index doesn't cover
    // Bounds of 2, 4 and 6 pixels set the spacing, so two spare columns follow bb.
    EXPECT_EQ(drawLetters(strip, 9, 1)[0], "aabb  cc ");
    EXPECT_EQ(single(), 'a');
    // The index wraps both ways: 0 + 4 gives 1 of three, then 1 - 2 gives 2.
    strip.promote(4);
    EXPECT_EQ(single(), 'b');
    strip.promote(-2);
    EXPECT_EQ(single(), 'c');
}

} // namespace quintfell
