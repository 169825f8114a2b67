/*
 * Builds a scene of a composite animation with a film in its slot, a skeleton and a particle
 * system, and checks that moving and drawing it allocates nothing once it is warm. The same 30
 * frames are played twice, and the allocations of the second round are counted.
 */
#include "core/serialization/json.h"
#include "display/animation/animation.h"
#include "display/animation/composite_animation.h"
#include "display/content_readers.h"
#include "display/particles/particle_system.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "tests/support/allocations.h"
#include "tests/support/animation_records.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

// Memory that a frame allocates causes stutter on a phone later. The GPU context is lost during the test, because the
// driver's own allocations can't be avoided.
TEST(SteadyScene, MovesAndIsDrawnWithoutTakingMemory) {
    registerDisplayReaders();
    const Transform left = Transform::moving(-5, 0);
    TestResources::picture("square", Bitmap::transparent(8, 8));
    TestResources::picture("figure_square", Bitmap::transparent(8, 8));
    TestResources::picture("film", Bitmap::transparent(8, 8),
                           ValueMap{{"distortion", "pair"}, {"frames", Value::List(3, ValueMap{{"frameWidth", 8}})}});
    TestResources::binary("pair", compositeRecord(true, {"square", "$slot$here"}, {left, left, Transform(), left}));
    // The animation has a curve, an attachment key and a draw order, so that the work for these is
    // measured too. It lasts 0.2 seconds, six steps of a thirtieth, and goes round five times in
    // 30 frames.
    TestResources::binary("figure", skeletonRecord("figure", readJson(R"({
        "bones": [{"name": "a"}, {"name": "b", "parent": "a"}],
        "slots": [{"name": "a", "bone": "a", "attachment": "square"}, {"name": "b", "bone": "b"}],
        "skins": {"default": {"a": {"square": {"width": 8, "height": 8}}, "b": {"square": {"width": 8, "height": 8}}}},
        "animations": {"move": {
            "bones": {"a": {"rotate": [{"time": 0, "angle": 0, "curve": [0.2, 0, 0.8, 1]}, {"time": 0.2, "angle": 90}]}},
            "slots": {"b": {"attachment": [{"time": 0.1, "name": "square"}]}},
            "drawOrder": [{"time": 0.1, "offsets": [{"slot": "a", "offset": 1}]}]}}
    })"),
                                                   {"square"}));

    DisplayNode stage;
    CompositeAnimation composite("pair");
    composite.attachTo(stage);
    composite.getOneSlotOrNullByTag("here")->attach(std::make_unique<Animation>("film"));
    SkeletonAnimation skeleton("figure", "move", true);
    skeleton.attachTo(stage);
    const auto sparks = particlesRecord("<a><maxParticles value='20'/><particleLifeSpan value='0.5'/></a>");
    ByteReader sparksReader(sparks);
    ParticleSystem particles(std::make_shared<const ParticlesConfigDesc>(sparksReader), "square");
    particles.attachTo(stage);
    particles.start();

    GpuDevice::instance().loseContext();
    // One painter serves both rounds, so what it sets up in the first is there in the second.
    TreePainter painter;
    const auto playFrames = [&] {
        for (int i = 0; i < 30; ++i) {
            composite.tick();
            skeleton.tick();
            particles.tick();
            painter.drawOnWindow(stage, 1, 0);
        }
    };
    // This round isn't counted: buffers may still grow to the size that the scene needs.
    playFrames();
    EXPECT_EQ(countAllocations(playFrames), 0u);
    // The device is shared by the whole process, so tests that run later need its context back.
    GpuDevice::instance().restoreContext();
}

} // namespace quintfell
