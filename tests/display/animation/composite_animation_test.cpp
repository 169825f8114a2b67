/*
 * Checks animations composed of named parts, from their drawing and slots to what happens when
 * callbacks interfere with a running tick. A part's name tells which picture it shows, and tags
 * after a $ set its blend mode or turn it into a slot that takes other elements. tick moves all
 * parts on by one frame and also plays moving elements in the slots; the end of a play is reported
 * once to the callback given to restart. Such callbacks and the elements in slots may restart,
 * reload or destroy the animation, so several tests do this in the middle of a tick.
 */
#include "display/animation/animation.h"
#include "display/animation/animation_description.h"
#include "display/animation/composite_animation.h"
#include "display/animation/empty_animation.h"
#include "display/content_readers.h"
#include "display/panel/tiled_rect.h"
#include "graphics/quad_batch.h"
#include "graphics/tree_painter.h"
#include "tests/support/animation_records.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/test_resources.h"

#include <set>

namespace quintfell {

namespace {

// Loads an animation whose parts move one unit to the right in each frame. Each part is 10 units further down on the
// stage than the one before it.
void load(std::string_view name, const std::vector<std::string>& parts, int frames, bool cyclic = false) {
    std::vector<Transform> placements;
    // The frame is the outer loop because a record lists all parts of one frame before the next
    // frame.
    for (int frame = 0; frame < frames; ++frame)
        for (std::size_t part = 0; part < parts.size(); ++part)
            placements.push_back(Transform::moving(frame, 10.0 * static_cast<double>(part)));
    TestResources::binary(name, compositeRecord(cyclic, parts, placements));
}

// Loads a square of 10 x 10, or an animation of such squares.
void loadSquare(std::string_view name, Color color, int frames = 1, ValueMap desc = {}) {
    Bitmap bitmap = Bitmap::transparent(10, 10);
    // Four bytes make a pixel. The shifts are 16, 8 and 0, and the cast keeps the low byte, so
    // 0xFF0000 becomes 255, 0, 0, followed by full opacity.
    for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4) {
        for (std::size_t channel = 0; channel < 3; ++channel)
            bitmap.pixels[i + channel] = static_cast<std::uint8_t>(color >> (16 - 8 * channel));
        bitmap.pixels[i + 3] = 255;
    }
    const ValueMap frame{{"frameWidth", 10}, {"frameHeight", 10}, {"boundWidth", 10}, {"boundHeight", 10}};
    desc.set("frames", Value::List(static_cast<std::size_t>(frames), frame));
    TestResources::picture(name, bitmap, std::move(desc));
}

// Returns the colour at a point when the animation is drawn on a background of 0x000040.
std::uint32_t colorAt(CompositeAnimation& animation, int x, int y) {
    // The stage lives for this call only, so the same animation can be drawn repeatedly. The
    // background is attached first and so lies below. Its bit of blue shows which blend mode was
    // used: adding keeps it, covering hides it and multiplying with red gives black. The final
    // shift drops the alpha byte.
    DisplayNode stage;
    QuadBatch ground;
    ground.addRectangle({0, 0, 40, 40}, 0x000040);
    ground.attachTo(stage);
    animation.attachTo(stage);
    return pixelAt(drawToBitmap(stage, 40, 40), x, y).rgba >> 8;
}

class CompositeAnimationTest : public testing::Test {
protected:
    static void SetUpTestSuite() { registerDisplayReaders(); }

    // Parts named "red" find their picture under this name.
    CompositeAnimationTest() { loadSquare("red", 0xFF0000); }
};

// Runs a callback in each tick.
class Caller : public Animation {
public:
    explicit Caller(std::function<void()> callback)
        : m_callback(std::make_shared<std::function<void()>>(std::move(callback))) {}

    // Keeps the callback alive during the call, because it may destroy this element.
    void tick() override {
        const auto callback = m_callback;
        (*callback)();
    }

    // With more than one frame it counts as something that moves, and that is what an animation
    // ticks in its slots.
    int getFramesLenght() const override { return 2; }

private:
    // Shared, so that tick can hold a second reference which outlives this element.
    std::shared_ptr<std::function<void()>> m_callback;
};

} // namespace

TEST_F(CompositeAnimationTest, EndsOnItsLastFrameOrGoesInACircle) {
    for (const bool cyclic : {false, true}) {
        load("walk", {"red"}, 3, cyclic);
        CompositeAnimation animation("walk");
        int ends = 0;
        Subscription held;
        animation.restart(held, [&] { ++ends; });
        std::vector<double> places;
        for (int i = 0; i < 5; ++i) {
            places.push_back(animation.bounds().x);
            // Three frames take three ticks, so the state changes when the last frame would be
            // left, whether the animation then stays there or begins again.
            EXPECT_EQ(animation.complete(), i >= 3);
            animation.tick();
        }
        EXPECT_THAT(places, cyclic ? testing::ElementsAre(0, 1, 2, 0, 1) : testing::ElementsAre(0, 1, 2, 2, 2));
        // In the circle the play goes on after its end, but the callback is not called a second
        // time.
        EXPECT_EQ(ends, 1);
    }
}

TEST_F(CompositeAnimationTest, PartsShowWhatTheirNamesSay) {
    loadSquare("red$add", 0xFF0000);
    loadSquare("red$add$mult", 0xFF0000);
    loadSquare("shining", 0x00FF00, 1, {{"useBlendModeAdd", true}});
    load("parts", {"red", "red$add", "red$add$mult", "shining"}, 1);
    CompositeAnimation animation("parts");
    // The plain red covers the background, and adding gives 0xFF0000 + 0x000040. With both tags
    // multiplying wins, unlike in a picture's description, and red times blue is black. The last
    // part has no tag and takes its mode from the description of its picture.
    const std::uint32_t expected[] = {0xFF0000, 0xFF0040, 0x000000, 0x00FF40};
    for (int part = 0; part < 4; ++part)
        EXPECT_EQ(colorAt(animation, 5, 10 * part + 5), expected[part]) << part;

    // The tint halves the red of the tagged part to 0x80 before it is added to the background. The
    // part without the tag keeps its colour.
    animation.setColorByTag(0x800000, "add");
    EXPECT_EQ(colorAt(animation, 5, 5), 0xFF0000u);
    EXPECT_EQ(colorAt(animation, 5, 15), 0x800040u);
    load("parts", {"red", "red$add"}, 1);
    EXPECT_EQ(colorAt(animation, 5, 15), 0x800040u) << "also after a reload";
    // A tag alone doesn't make a slot: "red$add" can be tinted by its tag, but nothing can be
    // attached to it.
    EXPECT_EQ(animation.getOneSlotOrNullByTag("add"), nullptr);
}

TEST_F(CompositeAnimationTest, PartsKeepTheirPlaceWhenTheirPicturesChange) {
    TestResources::pending("slow");
    loadSquare("green", 0x00FF00);
    // All parts lie at the same place, so the colour tells which one is on top.
    TestResources::binary("stack", compositeRecord(false, {"slow", "", "green"}, std::vector<Transform>(3)));
    CompositeAnimation animation("stack");
    // The lower picture arrives late and then changes its number of frames, even to none. If a
    // part were simply added again at the end after such a change, red would cover green.
    for (const int frames : {1, 3, 0, 1}) {
        loadSquare("slow", 0xFF0000, frames);
        EXPECT_EQ(colorAt(animation, 5, 5), 0x00FF00u) << "the green part stays above";
    }
    TestResources::fail("green");
    EXPECT_EQ(colorAt(animation, 5, 5), 0x00FF00u);
}

TEST_F(CompositeAnimationTest, WhatIsInASlotGoesWithIt) {
    load("stage", {"red", "$slot$hat", "$slot"}, 30, true);
    CompositeAnimation animation("stage");
    CompositeAnimationSlot* slot = animation.getOneSlotOrNullByTag("hat");
    ASSERT_TRUE(slot);
    // Both parts carry the tag "slot", and only one also carries "hat".
    EXPECT_EQ(animation.getSlotsOrNullByTag("slot").size(), 2u);
    EXPECT_TRUE(animation.getSlotsOrNullByTag("shoe").empty());
    EXPECT_TRUE(slot->complete());

    loadSquare("film", 0xFFFFFF, 3);
    slot->applyColor(0x00FF00);
    auto film = std::make_unique<Animation>("film");
    // The slot takes ownership, so this reference is kept to name the element when it is detached.
    const Animation& attached = *film;
    slot->attach(std::move(film));
    EXPECT_EQ(slot->getFramesLenght(), 3);
    // The film of three frames needs 3 + 1 ticks. Meanwhile the slot has moved 4 units to the
    // right and covers x from 4 to 14, so the point at 6 is inside and the one at 2 shows the
    // background.
    for (int i = 0; i < 4; ++i)
        animation.tick();
    EXPECT_TRUE(slot->complete()) << "it was played, since the animation ticks what moves";
    EXPECT_EQ(colorAt(animation, 6, 15), 0x00FF00u);
    EXPECT_EQ(colorAt(animation, 2, 15), 0x000040u);

    EXPECT_TRUE(slot->detach(attached));
    EXPECT_EQ(colorAt(animation, 6, 15), 0x000040u);

    // Clearing also removes the slot's green tint; otherwise the white film would be green below.
    slot->clear();
    slot->attach(Animation::create(Archive(ValueMap{{"resource", "film"}, {"color", 0xFF0000}})));
    EXPECT_EQ(colorAt(animation, 6, 15), 0xFFFFFFu) << "a slot without a tint takes the element's own away";

    Log log;
    // An unknown tag is only logged, and the other elements are still attached.
    EXPECT_TRUE(CompositeAnimation::createWithAnimations("stage", {{"hat", "film"}, {"shoe", "film"}})
                    ->getOneSlotOrNullByTag("hat")
                    ->node()
                    .children()
                    .size());
    EXPECT_THAT(log.take(), testing::ElementsAre("E [CompositeAnimation][createWithAnimations][slot not found: shoe "
                                                 "for animation: stage]"));

    int ends = 0;
    Subscription held;
    // Stopping counts as an end, so whoever waits is told even though the animation was never
    // ticked.
    CompositeAnimation::createWithAnimations("stage", {{"hat", "film"}}, held, [&] { ++ends; })->stop();
    EXPECT_EQ(ends, 1);
}

TEST_F(CompositeAnimationTest, ASlotTakesThingsThatStandStill) {
    load("stage", {"$slot$hat$add"}, 2);
    CompositeAnimation animation("stage");
    CompositeAnimationSlot& slot = *animation.getOneSlotOrNullByTag("hat");
    EXPECT_EQ(slot.blendMode(), BlendMode::ADD);
    TestResources::picture("white", {1, 1, {255, 255, 255, 255}});
    auto panel = TiledRect::create(Archive(ValueMap{{"mc", "white"}}));
    panel->setSize(10, 10);
    IVisual& visual = *panel;
    slot.attachVisual(std::move(panel));
    slot.applyColor(0xFF0000);
    // The tint reaches the panel, but the slot's blend mode doesn't: adding would leave 0xFF0040.
    EXPECT_EQ(colorAt(animation, 5, 5), 0xFF0000u);
    EXPECT_EQ(slot.debug_trace(), "1(true)");
    // Detaching hands the ownership back to the caller. The second attempt finds nothing and gives
    // null.
    const auto detached = slot.detachVisual(visual);
    EXPECT_EQ(detached.get(), &visual);
    EXPECT_EQ(slot.detachVisual(visual), nullptr);

    int updates = 0;
    const Subscription told = slot.setOnResUpdateCallBack([&] { ++updates; });
    EXPECT_EQ(slot.detach(EmptyAnimation()), nullptr);
    // The listener is told once although the element was never in the slot.
    EXPECT_EQ(updates, 1);
}

TEST_F(CompositeAnimationTest, TellsWhereItsPartsAreAndWhatItDoes) {
    load("stage", {"red", "$slot$hat"}, 3);
    CompositeAnimation animation("stage");
    animation.node().move(5, 5);
    Log log;
    animation.set_debugTrace(true);
    animation.tick();
    animation.set_debugTrace(false);
    // After one tick, part 1 lies at (1, 10) within the animation, and the node's own offset of
    // (5, 5) is added.
    EXPECT_EQ(animation.currentCoordsByIndex(1), (Point{6, 15}));
    EXPECT_EQ(animation.toString(), "resource: stage, framesNum: 3, elementsNum: 2");
    const auto line = [](const char* what) { return testing::EndsWith(concat("stage ", what, "\n  hat: <empty>")); };
    // Switching the trace on writes one line and the tick two, one before and one after the step
    // from frame 0 to 1. Switching it off writes none.
    EXPECT_THAT(log.take(), testing::ElementsAre(line("enable 0/2 (false)"), line("promoteFrame (false) 0/2 (false)"),
                                                 line("applyFrame 1/2 (false)")));
}

TEST_F(CompositeAnimationTest, CompletesAtOnceOrAtItsFirstTickWhenThereIsNothingToPlay) {
    Log log;
    TestResources::pending("slow");
    load("empty", {"red"}, 0);
    struct {
        const char* id;
        bool atOnce;
    } const cases[] = {{"empty", true}, {"red", true}, {"", true}, {"unknown", false}, {"slow", false}};
    // What is loaded but has no frames to play is complete from the start. An unknown or pending
    // name is first given a tick, so that the resource may still arrive. A restart in this state
    // calls back at once instead of leaving the caller waiting.
    for (const auto& [id, atOnce] : cases) {
        CompositeAnimation animation(id);
        EXPECT_EQ(animation.complete(), atOnce) << id;
        animation.tick();
        EXPECT_TRUE(animation.complete()) << id;
        int calls = 0;
        Subscription held;
        animation.restart(held, [&] { ++calls; });
        EXPECT_EQ(calls, 1) << id;
        EXPECT_EQ(animation.getFramesLenght(), 1);
    }
}

TEST_F(CompositeAnimationTest, WhoWaitsForTheEndMayRestartStopOrDestroyIt) {
    load("walk", {"red"}, 2);
    auto animation = std::make_unique<CompositeAnimation>("walk");
    std::vector<std::string> calls;
    Subscription first, second, third;
    animation->restart(first, [&] {
        calls.push_back("first");
        animation->restart(second, [&] { calls.push_back("second"); });
    });
    // This restart ends the first play. The callback of the first play starts the second one, which ends the third one
    // at once.
    animation->restart(third, [&] { calls.push_back("third"); });
    // "second" is missing because its play is the one that is still running, which is also why the
    // animation isn't complete. The stop below ends it.
    EXPECT_THAT(calls, testing::ElementsAre("first", "third"));
    EXPECT_FALSE(animation->complete());

    animation->stop();
    EXPECT_EQ(calls.back(), "second");
    // The animation has two frames, so the second tick ends the play and the callback destroys the
    // animation while its own tick is running. After the call, tick must not touch any member.
    animation->restart(first, [&] { animation.reset(); });
    animation->tick();
    animation->tick();
    EXPECT_EQ(animation, nullptr);
}

TEST_F(CompositeAnimationTest, WhatIsInASlotMayEndItOrLoadItAnew) {
    load("stage", {"$slot$a", "$slot$b"}, 3, true);
    auto animation = std::make_unique<CompositeAnimation>("stage");
    int calls = 0;
    const auto attach = [&](const char* tag, const std::function<void()>& callback) {
        // The slot is looked up by its tag each time, because loading the stage again replaces the
        // slots and would leave a kept pointer dangling.
        animation->getOneSlotOrNullByTag(tag)->attach(std::make_unique<Caller>([&calls, callback] {
            ++calls;
            callback();
        }));
    };
    attach("a", [] { load("stage", {"$slot$a", "$slot$b"}, 3, true); });
    attach("b", [] {});
    animation->tick();
    // The element in the first slot loads the stage anew during the tick. The old slots are gone
    // with their contents, so the element in the second one isn't called any more.
    EXPECT_EQ(calls, 1);

    // A slot can hold several elements. The first one destroys the animation, so neither its
    // neighbour in the same slot nor the one in the other slot may be reached: the count rises by
    // just 1.
    attach("a", [&] { animation.reset(); });
    attach("a", [] {});
    attach("b", [] {});
    animation->tick();
    EXPECT_EQ(calls, 2);
}

TEST_F(CompositeAnimationTest, ARestartFromASlotAtTheEndOfARoundBeginsAWholePlay) {
    load("stage", {"$slot$a"}, 2, true);
    CompositeAnimation animation("stage");
    int ends = 0;
    Subscription held;
    // The counter lives in the callback. The restart falls into the second tick, the one that
    // would end the round of two frames.
    animation.getOneSlotOrNullByTag("a")->attach(std::make_unique<Caller>([&, tick = 0]() mutable {
        if (++tick == 2)
            animation.restart(held, [&] { ++ends; });
    }));
    animation.tick();
    animation.tick();
    // The tick that was under way must not count as the end of the new play. That needs two whole
    // ticks of its own, after which the callback comes once.
    EXPECT_EQ(ends, 0);
    EXPECT_FALSE(animation.complete());
    animation.tick();
    animation.tick();
    EXPECT_EQ(ends, 1);
}

TEST_F(CompositeAnimationTest, StartsAnywhereInItsFirstHalf) {
    load("walk", {"red"}, 10, true);
    std::set<double> places;
    const AnimationDescription description(Archive(ValueMap{{"composite", "walk"}, {"randomizeStart", true}}));
    for (int i = 0; i < 200; ++i)
        places.insert(description.create()->bounds().x);
    // The first half of 10 frames is 0 to 4. If the five places are equally likely, 200 draws miss
    // a given one with a chance of 0.8 to the power of 200, so the test is practically stable.
    EXPECT_THAT(places, testing::ElementsAre(0, 1, 2, 3, 4));
}

TEST_F(CompositeAnimationTest, DescriptionsNameOneOrTheOtherKind) {
    Log log;
    load("walk", {"red"}, 4);
    TestResources::description("run", ValueMap{{"skeleton", "figure"}, {"duration", 1.5}});
    const auto length = [](ValueMap desc) {
        return AnimationDescription(Archive(Value(std::move(desc)))).create()->getFramesLenght();
    };
    EXPECT_EQ(length({{"spine", ""}, {"composite", "walk"}}), 4);
    // If both kinds are named, "spine" wins: the length is 1 and not the 4 of the composite.
    EXPECT_EQ(length({{"spine", "run"}, {"composite", "walk"}}), 1);
    // Drops what the descriptions above have logged, so that the last check sees only the message
    // about the empty one. That one still gives an element of length 1 rather than null.
    log.take();
    EXPECT_EQ(length({}), 1);
    EXPECT_THAT(log.take(), testing::ElementsAre("E Incorrect animation description"));
}

} // namespace quintfell
