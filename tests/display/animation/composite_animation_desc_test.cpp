/*
 * Checks the stored form of composite animations and the movies that play one part of them. A
 * record is read into a CompositeAnimationDesc, which answers where a part lies in a frame; a
 * TransformMovie shares such a description and adds the current frame and the state of completion.
 * A null transform means that the part is hidden in that frame or that the indices are out of
 * range.
 */
#include "display/animation/transform_movie.h"
#include "tests/support/animation_records.h"
#include "tests/support/bend_and_cut.h"

#include <gmock/gmock.h>

namespace quintfell {

// Placements are stored frame by frame, with the parts in order within each frame. The body is
// thus hidden in frame 0 only and the hat in frame 1 only.
static Value::Bytes twoPartsInThreeFrames() {
    const Transform half = Transform::compose(10, 20, 0, 0.5, 0.5, 1);
    return compositeRecord(true, {"body", "hat$slot"},
                           {HIDDEN, half, Transform::moving(1, 2), HIDDEN, Transform(), half});
}

static std::shared_ptr<const CompositeAnimationDesc> read(const Value::Bytes& data) {
    ByteReader in(data);
    return std::make_shared<const CompositeAnimationDesc>(in);
}

TEST(CompositeAnimationDesc, TellsWhereEachPartLiesInEachFrame) {
    const auto data = twoPartsInThreeFrames();
    ByteReader in(data);
    const CompositeAnimationDesc desc(in);

    // The reader must stop exactly at the end of the record; a field read too short or too long
    // would show here.
    EXPECT_EQ(in.remaining(), 0u);
    EXPECT_TRUE(desc.cyclic());
    EXPECT_THAT(desc.parts(), testing::ElementsAre("body", "hat$slot"));
    ASSERT_EQ(desc.totalFrames(), 3);
    EXPECT_EQ(desc.transformOrNull(0, 0), nullptr);
    EXPECT_EQ(*desc.transformOrNull(0, 1), Transform::compose(10, 20, 0, 0.5, 0.5, 1));
    EXPECT_EQ(*desc.transformOrNull(1, 0), Transform::moving(1, 2));
    // The valid indices are frames 0 to 2 and parts 0 to 1, so these are the first ones beyond
    // each limit.
    for (const auto& [frame, part] : {std::pair(3, 0), {0, 2}, {-1, 0}, {0, -1}})
        EXPECT_EQ(desc.transformOrNull(frame, part), nullptr) << frame << " " << part;
}

TEST(CompositeAnimationDesc, IsMadeOfPlacementsToo) {
    const auto desc = CompositeAnimationDesc::initFromTransform(
        true, {"body", "hat"}, {Transform::moving(1, 2), HIDDEN, Transform::moving(3, 4)});
    EXPECT_EQ(desc.totalFrames(), 2);
    EXPECT_EQ(*desc.transformOrNull(1, 0), Transform::moving(3, 4));
    for (const int frame : {0, 1})
        EXPECT_EQ(desc.transformOrNull(frame, 1), nullptr);
    // The frame comes before the part: frame 1 moves part 0 by (3, 4). A hidden part leaves the
    // point as it is.
    EXPECT_EQ(desc.offsetPointByFrameIndex({10, 10}, 1, 0), (Point{13, 14}));
    EXPECT_EQ(desc.offsetPointByFrameIndex({10, 10}, 0, 1), (Point{10, 10}));
}

// The bytes were written by hand, so that an error that the reader and the writer share is noticed.
TEST(CompositeAnimationDesc, ReadsTheStoredForm) {
    const std::vector<std::uint8_t> data = {
        0,    0, 1, 0xAD, 0, 0, 0, 9, 2, 0, 0, 0, 1, 0, 1, 'a',          // announces 9 frames, but only 2 follow
        0x0F, 5, 0, 0,    0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0,   0, 0, 0, // two reals: 0, 0
        0x0D, 5, 0, 0,    0, 0, 0, 0, 0, 0, 1};                          // two integers: 0, 1
    ByteReader in(data);
    const CompositeAnimationDesc desc(in);
    EXPECT_TRUE(desc.cyclic());
    // The number of frames follows from the placements that are present, not from the number that
    // the record announces.
    EXPECT_EQ(desc.totalFrames(), 2);
    EXPECT_EQ(desc.transformOrNull(1, 0), nullptr);
}

TEST(CompositeAnimationDesc, RefusesWhatDoesNotFitTogether) {
    bendAndCut(twoPartsInThreeFrames(), [](ByteReader& in) {
        const CompositeAnimationDesc desc(in);
        // A record that is accepted in spite of a change must still be usable: each lookup gives
        // either null or a finite position, also when fewer parts are left than the index asks
        // for.
        for (int frame = 0; frame < desc.totalFrames(); ++frame) {
            const Transform* transform = desc.transformOrNull(frame, 1);
            EXPECT_TRUE(!transform || std::isfinite(transform->extractX()));
        }
    });
}

TEST(CompositeAnimationDesc, RefusesNamesAndCountsThatWouldEatTheMemory) {
    // Three separate limits: too many names even without placements, a single name that is too
    // long, and 1001 parts in 1000 frames, which make 1,001,000 placements.
    EXPECT_THROW(read(compositeRecord(false, std::vector<std::string>(5000), {})), DataError);
    EXPECT_THROW(read(compositeRecord(false, {std::string(60'000, 'x')}, {})), DataError);
    EXPECT_THROW(read(compositeRecord(false, std::vector<std::string>(1001), std::vector(1001 * 1000, HIDDEN))),
                 DataError);
}

TEST(TransformMovie, StopsOnItsLastFrameOrGoesInACircle) {
    const auto desc = read(twoPartsInThreeFrames());
    TransformMovie once(desc, 0, false);
    TransformMovie circle(desc, 0, true);
    // The phase is (frame + 1) / 3, so it is 1 while the last frame is shown. Completion follows
    // one tick later, at tick 3, and stays set in the circle although it goes on.
    const std::vector<double> phasesOnce = {1 / 3., 2 / 3., 1, 1, 1};
    const std::vector<double> phasesCircle = {1 / 3., 2 / 3., 1, 1 / 3., 2 / 3.};
    for (std::size_t tick = 0; tick < 5; ++tick) {
        EXPECT_EQ(once.phase(), phasesOnce[tick]) << tick;
        EXPECT_EQ(circle.phase(), phasesCircle[tick]) << tick;
        EXPECT_EQ(once.complete(), tick >= 3) << tick;
        EXPECT_EQ(circle.complete(), tick >= 3) << tick;
        // The body is hidden in frame 0, to which the circle returns every third tick.
        EXPECT_EQ(circle.transformOrNull() == nullptr, tick % 3 == 0) << tick;
        once.tick();
        circle.tick();
    }
    // Resetting also leads back to the first frame. The 7 below then wraps around the three frames
    // to frame 7 % 3 = 1, with the phase 2 / 3.
    once.resetComplete();
    EXPECT_EQ(once.phase(), 1 / 3.);
    EXPECT_FALSE(once.complete());
    once.randomize(7);
    EXPECT_EQ(once.phase(), 2 / 3.);
}

TEST(TransformMovie, WithoutAPartToPlayItIsCompleteAndLeadsNowhere) {
    const auto desc = read(twoPartsInThreeFrames());
    // No description, a part just beyond the last one and a negative part behave alike. The
    // transform is the empty one rather than null, because null would hide what the movie moves.
    for (TransformMovie movie : {TransformMovie(), TransformMovie(desc, 2, true), TransformMovie(desc, -1, true)}) {
        movie.tick();
        movie.randomize(3);
        movie.resetComplete();
        EXPECT_TRUE(movie.complete());
        EXPECT_EQ(movie.phase(), 1);
        EXPECT_EQ(*movie.transformOrNull(), Transform::EMPTY);
    }
}

} // namespace quintfell
