/*
 * Plays small skeletons whose right look can be worked out by hand, and checks what
 * SkeletonAnimation draws and reports while it runs, restarts, waits for pictures or lends its
 * slots. The fixture puts the figure and its flag into TestResources before a test makes its
 * animation, which finds them by id. Time passes by calls of tick(), a thirtieth of a second each,
 * so the number of ticks fixes the pose. look() then turns a drawing into five letters, to be
 * compared with the halves of the flag.
 */
#include "core/serialization/json.h"
#include "display/animation/animation_description.h"
#include "display/content_readers.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/picture.h"
#include "graphics/tree_painter.h"
#include "tests/support/animation_records.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

namespace quintfell {

namespace {

// A post on the origin, with an arm on top. Both have a slot for a flag of 10 x 10.
constexpr const char* FIGURE = R"({
    "bones": [{"name": "post"}, {"name": "arm", "parent": "post", "y": 10}],
    "slots": [{"name": "post", "bone": "post", "attachment": "flag"}, {"name": "arm", "bone": "arm"}],
    "skins": {"default": {"post": {"flag": {"width": 10, "height": 10}}, "arm": {"flag": {"width": 10, "height": 10}}}},
    "animations": {
        "turn": {"bones": {"post": {"rotate": [{"time": 0, "angle": 0}, {"time": 0.1, "angle": 90}]}}},
        "raise": {"slots": {"arm": {"attachment": [{"time": 0, "name": "flag"}, {"time": 0.2, "name": "flag"}]}}}}
})";

// Returns a flag that is red above and blue below.
Bitmap flag() {
    Bitmap bitmap = Bitmap::transparent(10, 10);
    for (int y = 0; y < 10; ++y)
        for (int x = 0; x < 10; ++x) {
            bitmap.at(x, y)[y < 5 ? 0 : 2] = 255;
            bitmap.at(x, y)[3] = 255;
        }
    return bitmap;
}

// Runs before each test of the fixture, so a test may replace these resources or let them fail. A
// picture's id is made of the skeleton's name and the region: "figure" and "flag" give
// "figure_flag".
void loadFigure() {
    TestResources::binary("figure", skeletonRecord("figure", readJson(FIGURE), {"flag"}));
    TestResources::picture("figure_flag", flag());
}

// Returns the colours above, below, left and right of the middle of the post, and at the arm.
std::string look(SkeletonAnimation& animation) {
    DisplayNode stage;
    stage.move(20, 20);
    animation.attachTo(stage);
    DisplayNode window;
    stage.attachTo(window);
    const Bitmap bitmap = drawToBitmap(window, 40, 40);
    std::string colors;
    // The post is at (20, 20), so its flag covers 15 to 25 both ways. The side points are at y =
    // 21, below the border of the colours, and are both blue while the post is upright. The last
    // point is 2 above the arm, which is then at (20, 10).
    for (const auto& [x, y] : {std::pair(20, 16), {20, 23}, {16, 21}, {23, 21}, {20, 8}}) {
        const std::uint8_t* pixel = bitmap.at(x, y);
        // White is tested first, because a white pixel would pass for red as well.
        colors += pixel[0] > 200 && pixel[2] > 200 ? 'w' : pixel[0] > 200 ? 'r' : pixel[2] > 200 ? 'b' : '-';
    }
    return colors;
}

class SkeletonAnimationTest : public testing::Test {
protected:
    static void SetUpTestSuite() { registerDisplayReaders(); }

    SkeletonAnimationTest() { loadFigure(); }
};

} // namespace

TEST_F(SkeletonAnimationTest, PlaysInStepsOfAThirtiethAndStaysAtItsEnd) {
    SkeletonAnimation animation("figure", "turn", false);
    EXPECT_EQ(look(animation).substr(0, 2), "rb");
    EXPECT_EQ(animation.getFramesLenght(), 3);
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(animation.complete());
        animation.tick();
    }
    EXPECT_TRUE(animation.complete());
    animation.tick();
    EXPECT_EQ(look(animation).substr(2, 2), "rb") << "what was above is on the left after a quarter turn";
}

TEST_F(SkeletonAnimationTest, PlaysInACircleAndRemembersThatItIsComplete) {
    SkeletonAnimation animation("figure", "turn", true);
    for (int i = 0; i < 3; ++i)
        animation.tick();
    EXPECT_TRUE(animation.complete());
    // The third tick reaches 0.1 seconds, which is the beginning again in a circle, so the flag is
    // upright although the animation is complete.
    EXPECT_EQ(look(animation).substr(0, 2), "rb");
    animation.tick();
    EXPECT_TRUE(animation.complete());
    animation.restart();
    EXPECT_FALSE(animation.complete());
}

TEST_F(SkeletonAnimationTest, ItsDescriptionSaysWhetherItGoesInACircle) {
    TestResources::description("figure_turn", ValueMap{{"skeleton", "figure"}, {"animation", "turn"}});
    // An unset value counts as cyclic: after three ticks the circle is back at its start, with the
    // arm 10 above the origin. Otherwise the post stays turned by 90 degrees, which puts the arm
    // at (-10, 0), at height 0.
    for (const auto& [cyclic, armHeight] : {std::pair(Value(), 10), {false, 0}}) {
        const auto animation =
            AnimationDescription(Archive(ValueMap{{"spine", "figure_turn"}, {"cyclic", cyclic}})).create();
        for (int i = 0; i < 3; ++i)
            animation->tick();
        EXPECT_NEAR(-dynamic_cast<SkeletonAnimation&>(*animation).getBonePosition("arm", {}).y, armHeight, 0.1);
    }
}

TEST_F(SkeletonAnimationTest, WaitsForItsPicturesAndRemembersWhatItWasTold) {
    TestResources::pending("figure_flag");
    SkeletonAnimation animation("figure", "turn", false);
    animation.applyColor(0x0000FF);
    animation.setSkeletonScale(2);
    animation.customize(ValueMap{{"arm", "flag"}});
    // This tick must not count. Had the post begun to turn, the arm wouldn't be at (0, -20) below.
    animation.tick();
    EXPECT_FALSE(animation.complete());
    EXPECT_TRUE(animation.bounds().empty());
    EXPECT_EQ(animation.getBonePosition("arm", {5, 7}), (Point{5, 7}));
    EXPECT_EQ(animation.getBonePosAndScale("arm"), Transform());

    int updates = 0;
    const Subscription updated = animation.setOnResUpdateCallBack([&] { ++updates; });
    TestResources::picture("figure_flag", flag());
    EXPECT_EQ(updates, 1);
    // At scale 2 the post's flag covers -10 to 10 both ways. The arm is at y = -20 and its flag
    // covers -30 to -10, which makes 20 by 40 together.
    EXPECT_EQ(animation.bounds(), (Rectangle{-10, -30, 20, 40})) << "twice as large, with the arm's flag on top";
    EXPECT_EQ(animation.getBonePosition("arm"), (Point{0, -20}));
    EXPECT_EQ(animation.getBonePosAndScale("arm"), Transform::compose(0, -20, 0, 2, 2, 1));
    EXPECT_EQ(look(animation).substr(0, 2), "-b");
}

TEST_F(SkeletonAnimationTest, CompletesWhenThereIsNothingToWaitFor) {
    Log log;
    TestResources::fail("lost");
    TestResources::binary("armless", skeletonRecord("armless", readJson(FIGURE), {"flag"}));
    TestResources::fail("armless_flag");
    for (const char* id : {"unknown", "lost", "armless", "figure_flag", ""}) {
        SkeletonAnimation animation(id, "turn", true);
        EXPECT_TRUE(animation.complete()) << id;
        int calls = 0;
        Subscription held;
        // The end is reported during the call itself, since no later tick could bring it to an
        // owner that waits for it.
        animation.restart(held, [&] { ++calls; });
        EXPECT_EQ(calls, 1) << id;
    }

    SkeletonAnimation shown("figure", "turn", true);
    TestResources::fail("figure");
    TestResources::fail("figure_flag");
    EXPECT_EQ(look(shown).substr(0, 2), "rb") << "a failed reload keeps what is shown";
    EXPECT_FALSE(shown.complete());
}

TEST_F(SkeletonAnimationTest, PlaysAnotherAnimationFromItsBeginning) {
    SkeletonAnimation animation("figure", "turn", false);
    for (int i = 0; i < 3; ++i)
        animation.tick();
    // The bones go back to rest here, unlike in test_transit(): "raise" has no keys for the post,
    // which would stay turned otherwise.
    animation.setAnimation("raise", true);
    EXPECT_FALSE(animation.complete());
    EXPECT_EQ(look(animation), "rbbbr") << "upright again, with the arm's flag";
    EXPECT_EQ(animation.getFramesLenght(), 6);
}

TEST_F(SkeletonAnimationTest, TellsThatABoneIsMirrored) {
    TestResources::binary("mirrored", skeletonRecord("figure", readJson(R"({
        "bones": [{"name": "root"}, {"name": "a", "parent": "root", "scaleX": -2, "rotation": 30},
                  {"name": "b", "parent": "a", "scaleY": 3}],
        "slots": [{"name": "b", "bone": "b"}]})"),
                                                     {"flag"}));
    const SkeletonAnimation animation("mirrored", "", true);
    // The scales of both bones are multiplied, (-2, 1) by (1, 3), and x keeps the minus sign. The
    // rotation of 30 degrees is left out of the result.
    EXPECT_EQ(animation.getBonePosAndScale("b"), Transform::scaling(-2, 3));
}

TEST_F(SkeletonAnimationTest, StandsAtRestForAnUnknownAnimation) {
    Log log;
    SkeletonAnimation animation("figure", "dance", true);
    animation.tick();
    EXPECT_EQ(look(animation).substr(0, 2), "rb");
    EXPECT_TRUE(animation.complete());
    animation.setSkin("winter");
    animation.customize(ValueMap{{"arm", "hat"}, {"post", ""}});
    EXPECT_THAT(log.take(), testing::ElementsAre("W [SkeletonAnimation][figure] unknown animation: dance",
                                                 "W [SkeletonAnimation][figure] unknown skin: winter",
                                                 "W [SkeletonAnimation][figure] slot arm can't show hat"));
    EXPECT_EQ(look(animation), "-----") << "the post's flag is taken off";
}

TEST_F(SkeletonAnimationTest, AtItsEndItMayBeRestartedOrDestroyed) {
    auto animation = std::make_unique<SkeletonAnimation>("figure", "turn", true);
    std::vector<std::string> calls;
    Subscription first;
    Subscription second;
    // The first end comes after three ticks. Its callback restarts the animation, and the end of
    // the second run destroys it, both from within tick(), which therefore mustn't touch the
    // object after that call.
    animation->restart(first, [&] {
        calls.push_back("first");
        animation->restart(second, [&] {
            calls.push_back("second");
            animation.reset();
        });
    });
    for (int i = 0; animation && i < 10; ++i)
        animation->tick();
    EXPECT_THAT(calls, testing::ElementsAre("first", "second"));
    EXPECT_EQ(animation, nullptr);
}

TEST_F(SkeletonAnimationTest, ATransitionPlaysOnceAndLeadsToAnEndlessAnimation) {
    SkeletonAnimation animation("figure", "turn", false);
    for (int i = 0; i < 3; ++i)
        animation.tick();
    animation.test_transit("raise", "turn");
    EXPECT_EQ(look(animation).substr(2, 2), "rb") << "the post stays as it was";
    // The turned post has the arm at (-10, 0), so its flag covers x from -15 to -5 and the post's
    // from -5 to 5.
    EXPECT_EQ(animation.bounds().width, 20) << "and the arm's flag has come, on its left";
    for (int i = 0; i < 6; ++i)
        animation.tick();
    EXPECT_EQ(look(animation), "rbbbr") << "the post starts to turn again";
}

// The mesh covers the lower left half of a square with the upper half of the flag. The light is drawn over it.
TEST_F(SkeletonAnimationTest, DrawsMeshesAndLight) {
    // In the data y points up, so with the node at (10, 10) the mesh has its corners at (0, 0),
    // (0, 20) and (20, 20) on the screen. Its texture ends at 0.4 of the height, clear of the blue
    // half that begins at 0.5. The light is centred on (5, 0) and 40 high, so its blue half covers
    // y from 0 to 20.
    const Value tree = readJson(R"({
        "bones": [{"name": "a"}],
        "slots": [{"name": "mesh", "bone": "a", "attachment": "half"},
                  {"name": "light", "bone": "a", "attachment": "light", "blend": "additive", "color": "ffffff80"}],
        "skins": {"default": {
            "mesh": {"half": {"type": "mesh", "path": "flag", "vertices": [-10, 10, -10, -10, 10, -10],
                              "uvs": [0, 0, 0, 0.4, 1, 0.4], "triangles": [0, 1, 2]}},
            "light": {"light": {"path": "flag", "width": 4, "height": 40, "x": -5, "y": 10}}}}
    })");
    for (const bool withMeshes : {true, false}) {
        TestResources::binary("figure", skeletonRecord("figure", tree, {"flag"}, withMeshes));
        SkeletonAnimation animation("figure", "", true);
        DisplayNode stage;
        animation.node().move(10, 10);
        animation.attachTo(stage);
        const Bitmap bitmap = drawToBitmap(stage, 20, 20);
        EXPECT_EQ(pixelAt(bitmap, 2, 18), Pixel{withMeshes ? 0xFF0000FF : 0}) << "below the diagonal";
        EXPECT_EQ(pixelAt(bitmap, 18, 2), Pixel{0}) << "above it";
        // The light's alpha of 0x80 halves its blue, which is added to the red. Without the mesh
        // the same blue stands alone.
        EXPECT_EQ(pixelAt(bitmap, 5, 15), Pixel{withMeshes ? 0xFF0080FF : 0x00008080}) << "under the light";
    }
}

TEST_F(SkeletonAnimationTest, ShowsOtherThingsInItsSlots) {
    SkeletonAnimation animation("figure", "turn", false);
    const Frame frame = Frame::whole(Texture::fromBitmap({6, 6, std::vector<std::uint8_t>(6 * 6 * 4, 255)}));
    animation.setFrameToSlot("arm", frame);
    EXPECT_EQ(frame.texture->links(), 1);
    EXPECT_EQ(look(animation), "rbbbw");

    Picture hat(frame);
    animation.setToSlot("arm", hat, Rectangle{10, 0, 20, 3});
    EXPECT_EQ(hat.localToGlobal(), (Point{10, -10}));
    // The rectangle covers x from 10 to 30 and y from -10 to -7, and the post's flag covers -5 to
    // 5. The picture's own 6 by 6 pixels don't count, and the frame that was in the slot is gone,
    // or the top would be at -13.
    EXPECT_EQ(animation.bounds(), (Rectangle{-5, -10, 35, 15})) << "it counts for the room that it was given";

    Picture content(frame);
    animation.setToSlot("post", content);
    // There is no slot "leg", so the content must stay on the post.
    animation.setToSlot("leg", content);
    EXPECT_EQ(content.localToGlobal({6, 6}), (Point{6, 6})) << "it stands upright with its origin on the bone";
    for (int i = 0; i < 3; ++i)
        animation.tick();
    EXPECT_EQ(content.localToGlobal({6, 0}).y, -6) << "and turns with it";
    // After the turn the content covers x from 20 to 26 and y from 14 to 20, and meets the first
    // point alone.
    EXPECT_EQ(look(animation), "w----");
}

} // namespace quintfell
