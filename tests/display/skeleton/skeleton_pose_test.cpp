/*
 * Checks the way from a skeleton's JSON to its placed bones and visible slots, without drawing.
 * readSkeleton() makes the data from the tree and a list of regions, and a SkeletonPose holds what
 * changes while it plays. apply() sets the pose for a moment of an animation, and place() works
 * out the matrices that placement() returns. The last tests write skeletons as binary records,
 * read them back, and look at the errors for input that doesn't fit together.
 */
#include "core/serialization/json.h"
#include "display/skeleton/skeleton_animation_desc.h"
#include "display/skeleton/skeleton_pose.h"
#include "display/skeleton/skeleton_reader.h"
#include "tests/support/animation_records.h"
#include "tests/support/bend_and_cut.h"

#include <gmock/gmock.h>

#include <cmath>

namespace quintfell {

// An arm of two bones that points to the right, and a hat on the root.
static const char* const ARM = R"({
    "bones": [{"name": "root", "scaleX": 7},
              {"name": "upper", "parent": "root", "x": 10, "y": 20},
              {"name": "lower", "parent": "upper", "x": 30}],
    "slots": [{"name": "upper", "bone": "upper", "attachment": "sleeve", "color": "FF000080"},
              {"name": "lower", "bone": "lower", "attachment": "hand", "blend": "additive"},
              {"name": "hat", "bone": "root"}],
    "skins": {
        "default": {"upper": {"sleeve": {"width": 20, "height": 10, "x": 10}},
                    "lower": {"hand": {"path": "paw", "width": 8, "height": 8},
                              "fist": {"type": "mesh", "path": "paw", "vertices": [0, 0, 4, 0, 0, 4],
                                       "uvs": [0, 1, 1, 1, 0, 0], "triangles": [0, 1, 2]}},
                    "hat": {"straw": {"name": "sleeve", "width": 4, "height": 4}}},
        "summer": {"upper": {"sleeve": {"path": "paw", "width": 2, "height": 2}}}},
    "animations": {
        "wave": {
            "bones": {"upper": {"rotate": [{"time": 0, "angle": 0}, {"time": 1, "angle": 90}, {"time": 2, "angle": 280}]},
                      "lower": {"translate": [{"time": 1, "x": 10, "y": 5}], "scale": [{"time": 0, "x": 2, "y": 3}]}},
            "slots": {"lower": {"attachment": [{"time": 0.5, "name": "fist"}, {"time": 1.5, "name": null}],
                                "color": [{"time": 0, "color": "00000000", "curve": "stepped"},
                                          {"time": 1, "color": "ffffffff"}]}},
            "drawOrder": [{"time": 1, "offsets": [{"slot": "upper", "offset": 2}]}, {"time": 2}],
            "events": [{"time": 5}]}}
})";

// The regions that an attachment may show. It names one by "path" or "name", as "hand" does with
// "paw", or else by its own key, as "sleeve" does.
static const std::vector<std::string> REGIONS = {"sleeve", "paw"};

static SkeletonPose armPose() {
    return SkeletonPose(std::make_shared<const SkeletonData>(readSkeleton(readJson(ARM), REGIONS, true)));
}

// Rounds to three decimals, so that the tests can compare positions with ==.
static Point end(const SkeletonPose& pose, std::string_view bone) {
    const Matrix& placement = pose.placement(pose.findBone(bone));
    return {std::round(placement.tx * 1000) / 1000, std::round(placement.ty * 1000) / 1000};
}

// place() comes second, because it turns what apply() has set into the placements that end()
// reads.
static void apply(SkeletonPose& pose, float time) {
    pose.apply(pose.data().animations.at("wave"), time);
    pose.place(1);
}

// The scale that is given to place() replaces the scale of the root bone.
// In the data y points up and angles turn counter-clockwise; on the screen y points down.
TEST(SkeletonPose, BonesFollowTheirParents) {
    SkeletonPose pose = armPose();
    EXPECT_EQ(end(pose, "lower"), (Point{40, -20}));
    pose.place(2);
    EXPECT_EQ(end(pose, "lower"), (Point{80, -40}));

    apply(pose, 0.5); // the arm is half way up
    EXPECT_EQ(end(pose, "lower"), (Point{31.213, -41.213}));
    apply(pose, 1); // the upper arm is upright, and the lower arm is moved by (10, 5) within it
    // Within the upper arm the lower one is at (30 + 10, 5). A quarter turn makes that (-5, 40),
    // and the upper arm's (10, 20) is added: (5, 60), or -60 on the screen.
    EXPECT_EQ(end(pose, "lower"), (Point{5, -60}));
    // From 90 to 280 degrees the short way is -170, half of which leads to 90 - 85 = 5. Turning by
    // +190 would give 185.
    apply(pose, 1.5); // the arm turns the short way from 90 to 280 degrees, and is at 5 now
    EXPECT_EQ(end(pose, "lower"), (Point{49.412, -28.467}));
    apply(pose, 0.999); // the movement begins only at its first key
    EXPECT_NEAR(end(pose, "lower").x, 10, 0.1);
    EXPECT_NEAR(end(pose, "lower").y, -50, 0.1);

    pose.putAtRest();
    pose.place(1);
    EXPECT_EQ(end(pose, "lower"), (Point{40, -20}));
}

TEST(SkeletonPose, ScalesOfABoneStretchWhatIsInsideAlongItsOwnAxes) {
    SkeletonPose pose = armPose();
    apply(pose, 1); // the lower arm is twice as long and three times as thick, and stands upright
    const Matrix& lower = pose.placement(pose.findBone("lower"));
    const Point tip = lower.apply({1, 0}) - lower.apply({});
    // The bone's y axis points up in the data, so a quarter turn counter-clockwise takes it to the
    // left: thickness 3 becomes x = -3.
    const Point side = lower.apply({0, 1}) - lower.apply({});
    EXPECT_NEAR(tip.x, 0, 1e-5);
    EXPECT_NEAR(tip.y, -2, 1e-5);
    EXPECT_NEAR(side.x, -3, 1e-5);
    EXPECT_NEAR(side.y, 0, 1e-5);
}

TEST(SkeletonPose, SlotsShowWhatAnimationsSkinsAndOwnersSay) {
    SkeletonPose pose = armPose();
    const int upper = pose.findSlot("upper");
    const int lower = pose.findSlot("lower");
    const int hat = pose.findSlot("hat");
    const auto width = [&](int slot) {
        const auto* attachment = pose.attachment(slot);
        return attachment ? attachment->corners[1].x - attachment->corners[0].x : 0;
    };
    EXPECT_EQ(pose.tint(upper), (Tint{1, 0, 0, 128 / 255.f}));
    EXPECT_THAT((std::vector{width(upper), width(lower), width(hat)}), testing::ElementsAre(20, 8, 0));

    // The hand (8) is there until the key at 0.5 brings the fist (4), and the null at 1.5 empties
    // the slot. The colour is stepped, so alpha jumps from 0 to 1 at the second key. Offset 2
    // moves slot 0 behind the two others, and a key without offsets restores the order. The last
    // case goes back in time: a pose must not depend on the one before.
    struct {
        float time;
        float lowerWidth;
        float lowerAlpha;
        std::vector<int> drawOrder;
    } const cases[] = {{0, 8, 0, {0, 1, 2}},   {0.5, 4, 0, {0, 1, 2}}, {1, 4, 1, {1, 2, 0}},
                       {1.5, 0, 1, {1, 2, 0}}, {2, 0, 1, {0, 1, 2}},   {0, 8, 0, {0, 1, 2}}};
    for (const auto& [time, lowerWidth, lowerAlpha, drawOrder] : cases) {
        apply(pose, time);
        EXPECT_EQ(width(lower), lowerWidth) << time;
        EXPECT_EQ(pose.tint(lower).alpha, lowerAlpha) << time;
        EXPECT_THAT(pose.drawOrder(), testing::ElementsAreArray(drawOrder)) << time;
    }

    EXPECT_TRUE(pose.setSkin("summer"));
    EXPECT_THAT((std::vector{width(upper), width(lower)}), testing::ElementsAre(2, 8)) << "the rest is the default's";
    EXPECT_FALSE(pose.setSkin("winter"));
    // An unknown skin leads back to the default one; the summer sleeve would be 2 wide.
    EXPECT_EQ(width(upper), 20);

    // "straw" is the key within the slot's skin, while "sleeve" is the region that it shows. The
    // lookup goes by the key and within the slot, and a refused call leaves the slot as it was.
    EXPECT_TRUE(pose.setAttachment("hat", "straw"));
    EXPECT_EQ(width(hat), 4);
    EXPECT_FALSE(pose.setAttachment("hat", "sleeve")) << "another slot's";
    EXPECT_FALSE(pose.setAttachment("shoe", "straw"));
    EXPECT_EQ(width(hat), 4);
    EXPECT_TRUE(pose.setAttachment("hat", ""));
    EXPECT_EQ(width(hat), 0);
}

TEST(KeyCurve, FollowsItsForm) {
    // A Bézier curve is asked by its x, not by its parameter. For "ease-in" x is 0.5 where the
    // parameter is about 0.374, and y is 0.3154 there.
    struct {
        KeyCurve curve;
        float half;
    } const cases[] = {{{}, 0.5},
                       {KeyCurve::stepped(), 0},
                       {KeyCurve::bezier(0, 0, 1, 1), 0.5},
                       {KeyCurve::bezier(0.25, 0.1, 0.25, 1), 0.8024}, // "ease" in style sheets
                       {KeyCurve::bezier(0.42, 0, 1, 1), 0.3154}};     // "ease-in" in style sheets
    for (const auto& [curve, half] : cases) {
        EXPECT_NEAR(curve.at(0), 0, 1e-3);
        EXPECT_NEAR(curve.at(0.5), half, 1e-3);
        EXPECT_NEAR(curve.at(1), 1, 1e-3);
    }
}

TEST(SkeletonAnimationDesc, ComesBackAsItWasWrittenAndRefusesWhatDoesNotFitTogether) {
    const auto data = skeletonRecord("cat", readJson(ARM), REGIONS, true);
    ByteReader in(data);
    const SkeletonAnimationDesc desc(in);
    EXPECT_EQ(in.remaining(), 0u);
    EXPECT_THAT(desc.regionResources(), testing::ElementsAre("cat_sleeve", "cat_paw"));
    // The last key of a bone or of the draw order is at 2. The event at 5 doesn't make the
    // animation longer.
    EXPECT_EQ(desc.skeleton()->animations.at("wave").duration, 2);

    // A record that can be read must also be playable, so the callback goes on to pose the
    // skeleton. The times are the start, a moment between keys, and one beyond the duration of 2.
    bendAndCut(data, [](ByteReader& bent) {
        SkeletonPose pose(SkeletonAnimationDesc(bent).skeleton());
        for (const auto& [name, animation] : pose.data().animations)
            for (const float time : {0.f, 0.7f, 3.f})
                pose.apply(animation, time);
        pose.place(1);
    });
}

TEST(SkeletonAnimationDesc, RefusesNamesAndCountsThatWouldEatTheMemory) {
    const std::string longName(60'000, 'x');
    const Value bone = ValueMap{{"name", longName}};
    // A long name and a long list of regions are refused by themselves. The last record has 20
    // bones with names of 60,000 characters, 1.2 million together.
    const std::pair<Value::Bytes, const char*> cases[] = {
        {skeletonRecord(longName, {}, REGIONS), "too long"},
        {skeletonRecord("cat", {}, std::vector<std::string>(5000)), "too many regions"},
        {skeletonRecord("cat", ValueMap{{"bones", Value::List(20, bone)}}, {}), "too large"},
    };
    for (const auto& [record, fault] : cases) {
        ByteReader in(record);
        EXPECT_THAT([&] { SkeletonAnimationDesc{in}; }, testing::ThrowsMessage<DataError>(testing::HasSubstr(fault)));
    }
}

TEST(SkeletonData, TellsWhatIsWrong) {
    // A bone's parent must stand before it in the list, so a bone that names itself is unknown at
    // that moment. In the last case the single slot would move from place 0 to place 1, which a
    // list of one doesn't have.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"bones": [{"name": "a", "parent": "a"}]})", "unknown bone a"},
        {R"({"slots": [{"name": "a", "bone": "b"}]})", "unknown bone b"},
        {R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "a"}],
             "skins": {"default": {"s": {"hat": {}}}}})",
         "unknown region hat"},
        {R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"scale": [{"time": 2}, {"time": 1}]}}}}})",
         "a key that comes before the last one"},
        {R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "a", "color": "red"}]})", "wrong colour red"},
        {R"({"bones": [{"name": "a"}], "slots": [{"name": "s", "bone": "a"}],
             "animations": {"x": {"drawOrder": [{"offsets": [{"slot": "s", "offset": 1}]}]}}})",
         "without room for slot s"},
    };
    for (const auto& [tree, fault] : cases)
        EXPECT_THAT([text = tree] { readSkeleton(readJson(text), REGIONS, true); },
                    testing::ThrowsMessage<DataError>(testing::HasSubstr(fault)));
}

} // namespace quintfell
