/*
 * Steps Movie through short frame lists and reads the current frame from its width. The tests
 * cover the end of a single run, wrapping round, and what a change of frames does to the position.
 */
#include "display/frames/movie.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

// Each frame has its own width, by which the tests recognise it.
static FrameList framesOfWidths(std::initializer_list<double> widths) {
    std::vector<Frame> frames;
    for (const double width : widths) {
        frames.push_back(Frame::empty());
        frames.back().originalBound.width = width;
    }
    return std::make_shared<const std::vector<Frame>>(std::move(frames));
}

// Records the width after each tick, so the first value is what the first tick shows, not the
// frame before it.
static std::vector<double> play(Movie& movie, int ticks) {
    std::vector<double> shown;
    for (int i = 0; i < ticks; ++i) {
        movie.tick();
        shown.push_back(movie.bounds().width);
    }
    return shown;
}

TEST(Movie, PlaysOnceAndStaysOnTheLastFrame) {
    Movie movie(framesOfWidths({10, 11, 12}), false);
    EXPECT_EQ(movie.bounds().width, 10);
    // The first tick stays on frame 0, and the end is reached by the tick after the last frame,
    // here the fourth.
    EXPECT_THAT(play(movie, 3), ElementsAre(10, 11, 12));
    EXPECT_FALSE(movie.complete());
    EXPECT_THAT(play(movie, 2), ElementsAre(12, 12));
    EXPECT_TRUE(movie.complete());

    movie.randomize(0);
    EXPECT_EQ(movie.bounds().width, 12);

    movie.resetComplete();
    EXPECT_FALSE(movie.complete());
    EXPECT_THAT(play(movie, 1), ElementsAre(12));
    EXPECT_TRUE(movie.complete()) << "whoever waits for the end again must not wait for ever";
}

TEST(Movie, PlaysInACircle) {
    Movie movie(framesOfWidths({10, 11, 12}), true);
    // The position wraps: 7 modulo 3 frames is 1, which has width 11.
    movie.randomize(7);
    EXPECT_EQ(movie.bounds().width, 11);
    EXPECT_THAT(play(movie, 1), ElementsAre(12));
    EXPECT_FALSE(movie.complete());
    EXPECT_THAT(play(movie, 2), ElementsAre(10, 11));
    EXPECT_TRUE(movie.complete());
}

TEST(Movie, StartsOverOnlyWithOtherFrames) {
    const FrameList frames = framesOfWidths({10, 11, 12});
    Movie movie(frames, true);
    play(movie, 2);
    movie.updateFrames(frames, true);
    EXPECT_EQ(movie.bounds().width, 11);
    // The same list with another cyclic flag also starts over.
    movie.updateFrames(frames, false);
    EXPECT_THAT(play(movie, 4), ElementsAre(10, 11, 12, 12));

    movie.updateFrames(framesOfWidths({}), false);
    movie.tick();
    EXPECT_TRUE(movie.complete());
    EXPECT_TRUE(movie.bounds().empty());
    EXPECT_TRUE(movie.getBounds().empty());
}

} // namespace quintfell
