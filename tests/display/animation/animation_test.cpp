/*
 * Checks animations that show a film, the frames of a picture, and may be moved by a track, a list
 * of placements. The helpers store resources under a name, and an animation made with that name
 * follows later changes to it, so loading or failing a resource after construction is how updates
 * are tested. Progress comes from tick, and ticksToComplete turns it into a number to compare. A
 * film of n frames needs n + 1 ticks and a track of n placements needs n; if there is a film, the
 * slower of the two decides.
 */
#include "display/animation/animation.h"
#include "display/animation/distortion.h"
#include "display/content_readers.h"
#include "graphics/quad_batch.h"
#include "graphics/tree_painter.h"
#include "tests/support/animation_records.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

#include <set>

namespace quintfell {

namespace {

// The record has a single part, so each placement is one frame of the track.
void loadTrack(std::string_view name, const std::vector<Transform>& placements, bool cyclic = false) {
    TestResources::binary(name, compositeRecord(cyclic, {"track"}, placements));
}

// Loads a picture of 20 x 10 with the given number of frames.
void loadFilm(std::string_view name, int frames, ValueMap desc = {}) {
    const ValueMap frame{{"frameWidth", 20}, {"frameHeight", 10}, {"boundWidth", 20}, {"boundHeight", 10}};
    // The frames are all alike, so a change of place from tick to tick can only come from the
    // track.
    desc.set("frames", Value::List(static_cast<std::size_t>(frames), frame));
    TestResources::picture(name, Bitmap::transparent(20, 10), std::move(desc));
}

// Returns the number of ticks until the animation is complete, or 99 if it never is.
int ticksToComplete(IAnimatedElement& animation) {
    int ticks = 0;
    // Completion is checked before the first tick, so an animation that is already complete gives
    // 0.
    while (!animation.complete() && ticks < 99) {
        animation.tick();
        ++ticks;
    }
    return ticks;
}

class AnimationTest : public testing::Test {
protected:
    static void SetUpTestSuite() { registerDisplayReaders(); }
};

} // namespace

TEST_F(AnimationTest, IsPlacedByItsDescriptionThenByItsTrackThenByItsOwner) {
    loadTrack("track", {Transform::moving(0, 3), HIDDEN});
    loadFilm("moved", 1, {{"scale", 2}, {"scaleY", 3}, {"dx", 1}, {"dy", 2}, {"alpha", 0.5}, {"distortion", "track"}});
    Animation animation("moved");
    // The size is 20 * 2 by 10 * 3, because scaleY overrides scale. The corner is at dx = 1 and at
    // dy plus the 3 of the track = 5.
    EXPECT_EQ(animation.bounds(), (Rectangle{1, 5, 40, 30}));
    animation.setTransform(Transform::compose(100, 0, 0, 1, 2, 0.5));
    // The owner's transform comes last and so stretches the offset too: x is 1 + 100, y is 5 * 2
    // and the height is 30 * 2. The alpha below is the product 0.5 * 0.5.
    EXPECT_EQ(animation.bounds(), (Rectangle{101, 10, 40, 60}));
    EXPECT_EQ(animation.originalBounds(), (Rectangle{0, 0, 20, 10}));
    EXPECT_EQ(animation.node().children()[0]->alpha(), 0.25);

    animation.tick();
    EXPECT_FALSE(animation.node().children()[0]->visible()) << "the track hides it";
    // The film has one frame and the track two placements; the longer one counts.
    EXPECT_EQ(animation.getFramesLenght(), 2);

    // The new description replaces the old one as a whole, so scale, dy and track are gone, but
    // the owner's transform stays: x is 7 + 100 and the height is 10 * 2.
    animation.setDesc(Archive(ValueMap{{"dx", 7}}));
    EXPECT_EQ(animation.bounds(), (Rectangle{107, 0, 20, 20}));
    EXPECT_EQ(animation.getFramesLenght(), 1);
}

TEST_F(AnimationTest, LooksAndPlaysAsItsDescriptionSays) {
    // Each animation has a grey and a white frame and is drawn on a green background, after both frames were played.
    const std::pair<ValueMap, std::uint32_t> cases[] = {
        {{}, 0x404040FF},
        {{{"cyclic", false}}, 0xFFFFFFFF},
        {{{"color", 0xFF0000}}, 0x400000FF},
        {{{"useBlendModeAdd", true}, {"useBlendModeMult", true}}, 0x40FF40FF},
        {{{"useBlendModeMult", true}}, 0x004000FF},
        {{{"rotation", M_PI}}, 0x00FF00FF},
        {{{"scaleX", 0}}, 0x00FF00FF},
    };
    // By default a film is cyclic and is back on its grey frame at the end; otherwise it stays on
    // the white one. If both blend modes are set, adding wins: 0x404040 + 0x00FF00 = 0x40FF40,
    // while multiplying alone gives 0x004000. Half a turn about the corner moves the pixel out of
    // view and a scale of 0 leaves no area, so both show just the background.
    for (auto [desc, shown] : cases) {
        const auto frame = [](int x) { return ValueMap{{"frameX", x}, {"frameWidth", 1}, {"frameHeight", 1}}; };
        desc.set("frames", Value::List{frame(0), frame(1)});
        TestResources::picture("looks", {2, 1, {64, 64, 64, 255, 255, 255, 255, 255}}, desc);
        QuadBatch ground;
        ground.addRectangle({0, 0, 1, 1}, 0x00FF00);
        const auto animation = Animation::create(Archive(ValueMap{{"resource", "looks"}}));
        animation->attachTo(ground);
        ticksToComplete(*animation);
        EXPECT_EQ(pixelAt(drawToBitmap(ground, 1, 1), 0, 0), Pixel{shown}) << desc.begin()->first;
    }
}

TEST_F(AnimationTest, ItsOwnersBlendModeOutlastsWhatTheDescriptionSays) {
    TestResources::picture("looks", {1, 1, {255, 0, 0, 255}}, ValueMap{{"useBlendModeMult", true}});
    QuadBatch ground;
    ground.addRectangle({0, 0, 1, 1}, 0x0000FF);
    Animation animation("looks");
    animation.attachTo(ground);
    animation.applyBlendMode(BlendMode::ADD);
    EXPECT_EQ(pixelAt(drawToBitmap(ground, 1, 1), 0, 0), Pixel{0xFF00FFFF});
    // Loading the picture again brings back its description, which asks for multiplying. Red times
    // blue would be black, so 0xFF00FFFF shows that the owner's mode still holds.
    TestResources::picture("looks", {1, 1, {255, 0, 0, 255}}, ValueMap{{"useBlendModeMult", true}});
    EXPECT_EQ(pixelAt(drawToBitmap(ground, 1, 1), 0, 0), Pixel{0xFF00FFFF});
}

TEST_F(AnimationTest, ManyOfAKindNeedNotMoveAsOne) {
    std::vector<Transform> placements;
    placements.reserve(50);
    for (int x = 0; x < 50; ++x)
        placements.push_back(Transform::moving(x, 0));
    loadTrack("track", placements, true);
    loadFilm("film", 50, {{"distortion", "track"}});
    std::set<double> places;
    for (int i = 0; i < 5; ++i) {
        Animation animation("film");
        animation.randomize();
        places.insert(animation.bounds().x);
    }
    // Five random starts among 50 places may coincide now and then, so the test asks for just
    // three different ones. If randomize moved only the film and not the track, the set would hold
    // a single place.
    EXPECT_GT(places.size(), 2u);
}

TEST_F(AnimationTest, CompletesWhenItsFilmAndItsTrackAreOver) {
    loadTrack("track", std::vector<Transform>(8));
    loadTrack("other", {});
    TestResources::fail("lost");
    struct {
        const char* track;
        int frames;
        int ticks;
    } const cases[] = {{"", 0, 1},        {"", 1, 2},     {"", 4, 5},     {"track", 4, 8},
                       {"track", 10, 11}, {"lost", 4, 5}, {"track", 0, 1}};
    // With 4 frames, the film needs 5 ticks and the track of 8 placements makes it 8; with 10
    // frames, the film's 11 outlast the track. A track that failed to load is ignored, and without
    // frames the track isn't waited for either. Being cyclic changes none of these numbers, since
    // completion means one full round.
    for (const auto& [track, frames, ticks] : cases)
        for (const bool cyclic : {false, true}) {
            ValueMap desc{{"cyclic", cyclic}};
            if (*track)
                desc.set("distortion", track);
            loadFilm("film", frames, desc);
            Animation animation("film");
            EXPECT_EQ(ticksToComplete(animation), ticks) << frames << " frames, track " << track;
        }
}

TEST_F(AnimationTest, WaitsForWhatMayStillComeAndForNothingElse) {
    Log log;
    TestResources::pending("slow");
    TestResources::pending("slow_track");
    loadFilm("film", 3, {{"distortion", "slow_track"}});
    Animation slow("slow");
    Animation slowTrack("film");
    Animation nothing;
    Animation unknown("unknown");
    // A resource that is still pending keeps an animation open, be it the picture or just the
    // track. Having no resource at all or an unknown one ends it at the first tick.
    EXPECT_EQ(ticksToComplete(slow), 99);
    EXPECT_EQ(ticksToComplete(slowTrack), 99);
    EXPECT_EQ(ticksToComplete(nothing), 1);
    EXPECT_EQ(ticksToComplete(unknown), 1);

    int updates = 0;
    const Subscription updated = slow.setOnResUpdateCallBack([&] { ++updates; });
    TestResources::fail("slow");
    TestResources::fail("slow_track");
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(ticksToComplete(slow), 1);
    // Once the track has failed, the film needs its full 3 + 1 ticks, although it was ticked 99
    // times while waiting.
    EXPECT_EQ(ticksToComplete(slowTrack), 4);
}

TEST_F(AnimationTest, KeepsWhatItShowsUntilAnotherResourceIsThere) {
    loadFilm("first", 3);
    TestResources::pending("second");
    Animation animation("first");
    EXPECT_EQ(ticksToComplete(animation), 4);
    animation.switchResource("first");
    // The cyclic film is already on its first frame again, so it needs one tick less than the 4 of
    // a fresh start.
    EXPECT_EQ(ticksToComplete(animation), 3) << "it goes on from where it was";

    loadTrack("track", std::vector<Transform>(8));
    loadFilm("pushed", 1, {{"distortion", "track"}, {"cyclic", false}});
    Animation pushed("pushed");
    EXPECT_EQ(ticksToComplete(pushed), 8);
    pushed.switchResource("pushed");
    // The track had reached its end in the 8 ticks before. Had it begun anew, this would be 8
    // again.
    EXPECT_EQ(ticksToComplete(pushed), 1) << "and so does its track";

    animation.switchResource("second");
    // Until the new picture arrives, the old one with its width of 20 stays visible, but the
    // animation doesn't complete, because it waits for what it was switched to.
    EXPECT_EQ(ticksToComplete(animation), 99);
    EXPECT_EQ(animation.originalBounds().width, 20);
    TestResources::picture("second", Bitmap::transparent(7, 7));
    EXPECT_EQ(animation.originalBounds().width, 7);
    EXPECT_EQ(ticksToComplete(animation), 2);
    // A failure after a successful load doesn't take away the picture that is shown.
    TestResources::fail("second");
    EXPECT_EQ(animation.originalBounds().width, 7);
}

TEST_F(AnimationTest, DistortionsFollowTheirDescription) {
    loadTrack("push", {Transform::moving(1, 0), Transform::moving(2, 0)}, true);
    TestResources::pending("later");
    const Archive archive(ValueMap{{"in", ValueMap{{"resource", "push"}}}, {"out", ValueMap{{"resource", "later"}}}});

    auto distortion = Distortion::createIfAny(nullptr, archive, "in");
    ASSERT_TRUE(distortion);
    distortion->tick();
    EXPECT_EQ(distortion->transformOrNull()->extractX(), 2);
    // The second of two placements is shown, so the phase is 2 / 2. Completion takes one more
    // tick, because the last placement has to be shown first.
    EXPECT_EQ(distortion->phase(), 1);
    EXPECT_FALSE(distortion->complete());

    // Ownership moves into createIfAny below, so this plain pointer is kept just to compare
    // identities: an existing distortion is reused for another key instead of being replaced.
    const Distortion* same = distortion.get();
    distortion = Distortion::createIfAny(std::move(distortion), archive, "out");
    EXPECT_EQ(distortion.get(), same);
    EXPECT_TRUE(distortion->complete()) << "nobody waits for a track that isn't there";
    loadTrack("later", {Transform::moving(3, 0)});
    // The reused distortion picks up its track as soon as it is loaded, without another call of
    // createIfAny, and is then open until the track was played.
    EXPECT_EQ(distortion->transformOrNull()->extractX(), 3);
    EXPECT_FALSE(distortion->complete());
    // The description has no such key, so the result is null even though a distortion was handed
    // in.
    EXPECT_FALSE(Distortion::createIfAny(std::move(distortion), archive, "effect"));
}

} // namespace quintfell
