/*
 * Follows FrameLoader from a pending picture through arrival, reload and failure. Test resources
 * are replaced while a loader listens, and a counter in its callback shows whether it was told.
 * The frames are then drawn as letters to see what was cut and where it landed.
 */
#include "display/frames/frame_loader.h"
#include "graphics/picture.h"
#include "tests/support/letters.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

static Letters show(const Frame& frame) {
    return drawLetters(Picture(frame), 4, 1);
}

// Builds a one-row frame that takes width columns from x and draws them dx further right:
// region(3, 1, 2) of abcd gives d in column 2.
static Value region(double x, double width, double dx) {
    return ValueMap{{"frameX", x},      {"frameY", 0}, {"frameWidth", width}, {"frameHeight", 1}, {"boundWidth", width},
                    {"boundHeight", 1}, {"dx", dx}};
}

TEST(FrameLoader, CutsTheFramesThatTheDescriptionListsOnceForAll) {
    const Value desc = ValueMap{{"frames", Value::List{region(1, 2, 0), region(3, 1, 2)}}, {"cyclic", false}};
    TestResources::pending("walk");
    int calls = 0;
    FrameLoader loader([&] { ++calls; });
    loader.load("walk");
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(loader.ready());

    TestResources::picture("walk", letterBitmap({"abcd"}), desc);
    EXPECT_GT(calls, 0);
    ASSERT_EQ(loader.frames()->size(), 2);
    EXPECT_THAT(show(loader.frames()->at(0)), ElementsAre("bc  "));
    EXPECT_THAT(show(loader.frames()->at(1)), ElementsAre("  d "));
    EXPECT_FALSE(loader.desc().getBool("cyclic", true));

    FrameLoader other([&] {});
    other.load("walk");
    // Compares the pointers: both loaders share one list of frames.
    EXPECT_EQ(other.frames(), loader.frames());

    calls = 0;
    TestResources::picture("walk", letterBitmap({"wxyz"}));
    EXPECT_GT(calls, 0);
    // The new picture has no description, so it is one whole frame.
    ASSERT_EQ(loader.frames()->size(), 1);
    EXPECT_THAT(show(loader.frame()), ElementsAre("wxyz"));
}

TEST(FrameLoader, NobodyWaitsForWhatCannotBeHad) {
    Log log;
    TestResources::pending("broken");
    TestResources::text("words", "no picture");
    for (const char* id : {"", "unknown", "words", "broken"}) {
        TestResources::picture("shown", letterBitmap({"a"}));
        int calls = 0;
        FrameLoader loader([&] { ++calls; });
        loader.load("shown");
        calls = 0;
        loader.load(id);
        if (std::string_view(id) == "broken") {
            EXPECT_THAT(show(loader.frame()), ElementsAre("a   ")) << "stays until the next one is there";
            TestResources::fail("broken");
        }
        // Failure is reported once and leaves the loader ready but not available. Except for
        // broken, which is pending, this happens within load().
        EXPECT_EQ(calls, 1) << id;
        EXPECT_TRUE(loader.ready());
        EXPECT_FALSE(loader.available());
    }
}

TEST(FrameLoader, AFailedReloadChangesNothing) {
    TestResources::picture("shown", letterBitmap({"a"}));
    int calls = 0;
    FrameLoader loader([&] { ++calls; });
    loader.load("shown");
    calls = 0;
    TestResources::fail("shown");
    EXPECT_EQ(calls, 0);
    EXPECT_TRUE(loader.available());
}

TEST(FrameLoader, TheOwnerMayEndItFromItsCallback) {
    TestResources::picture("shown", letterBitmap({"a"}));
    std::unique_ptr<FrameLoader> loader;
    // The callback destroys the loader while load() is still running, so load() mustn't touch its
    // members after the call.
    loader = std::make_unique<FrameLoader>([&] { loader.reset(); });
    loader->load("shown");
    EXPECT_EQ(loader, nullptr);
}

} // namespace quintfell
