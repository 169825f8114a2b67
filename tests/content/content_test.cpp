// Tests the sample content, which is read as the game reads it.

#include "display/animation/composite_animation.h"
#include "display/animation/composite_animation_desc.h"
#include "display/frames/frame_loader.h"
#include "display/panel/tiled_rect.h"
#include "display/particles/particle_system.h"
#include "display/skeleton/skeleton_animation.h"
#include "display/text/label.h"
#include "graphics/display_node_masked.h"
#include "graphics/picture.h"
#include "graphics/quad_batch.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "resources/res_pack_manager.h"
#include "tests/content/packed_content.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/run_until.h"
#include "world/cat/cat_animation.h"
#include "world/cat/cat_animation_desc.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace quintfell {

// Plays the animation to its end. Returns the largest number of pixels that it covered in one of the drawn frames.
static int play(IAnimatedElementRestartable& animation, double scale = 1) {
    constexpr int SIDE = 400;
    DisplayNode stage;
    animation.node().attachTo(stage);
    animation.node().setTransform(Transform::scaling(scale, scale).translate(SIDE / 2.0, SIDE / 2.0));
    int covered = 0;
    for (int frame = 0; frame < 1000 && !animation.complete(); ++frame) {
        if (covered == 0 || frame % 10 == 0)
            covered = std::max(covered, coveredArea(drawToBitmap(stage, SIDE, SIDE)));
        animation.tick();
    }
    EXPECT_TRUE(animation.complete());
    return covered;
}

// Returns true if the part is a picture of its own. Other parts only move the nodes that the game attaches to them.
static bool isPicture(const std::string& part) {
    return !part.empty() && part.front() != '$';
}

TEST(BootContent, IsThereBeforeAnyIndexIsRead) {
    const IResHandler& title = ResPackManager::getHandler("boot_title");
    ASSERT_TRUE(title.frame());
    EXPECT_TRUE(title.asArchive().hasKey("frames"));
    EXPECT_EQ(ResPackManager::getHandler("texts_loader_progress").asText(), "Loading...");
}

class Content : public testing::Test {
protected:
    static void SetUpTestSuite() { readIndex(); }
};

TEST_F(Content, EveryResourceLoadsAndEveryAnimationPlays) {
    Log log;
    const std::vector<std::string> names = ResPackManager::getIndexedRes();
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names)
        loadResource(name);

    for (const std::string& name : names) {
        const IResHandler& handler = ResPackManager::getHandler(name);
        if (handler.desc().map().contains("res"))
            continue; // an alias of a resource that is tested anyway
        const auto composite = handler.res<CompositeAnimationDesc>();
        if (composite && std::ranges::any_of(composite->parts(), isPicture)) {
            CompositeAnimation animation(name);
            EXPECT_GT(play(animation), 0) << name;
        }
        if (handler.desc()["skeleton"].isText()) {
            const double scale = name.starts_with("movie_") ? 1.0 / 3 : 1; // a movie's figure can stand anywhere
            EXPECT_GT(play(*SkeletonAnimation::create(name, false), scale), 0) << name;
        }
    }
    for (const std::string& line : log.take())
        EXPECT_FALSE(line.starts_with("E ") || line.starts_with("W ")) << line;
}

TEST_F(Content, EveryCatAnimationNamesWhatIsThere) {
    const std::vector<std::string> names = ResPackManager::getIndexedRes();
    for (const std::string& name : names) {
        if (!ResPackManager::getHandler(name).desc()["animation"].isMap())
            continue;
        const auto desc = CatAnimationLib::getDesc(name);
        for (const std::string& named : {desc->animation.select("golden"), desc->effect.defaultValue(), desc->sound})
            EXPECT_TRUE(named.empty() || std::ranges::count(names, named) > 0) << name << " names " << named;
    }
    EXPECT_EQ(CatAnimation::defaultFramesNum("cat_anim_walk"), 16);
}

TEST_F(Content, EverythingOnTheScreenComesBackAfterTheGpuContextWasLost) {
    for (const std::string& name : ResPackManager::getIndexedRes())
        loadResource(name);
    DisplayNode stage;
    const auto panel = TiledRect::create(Archive(ValueMap{{"style", "ui_panel_window"}}));
    panel->setSize(440, 280);
    panel->attachTo(stage);
    panel->node().move(20, 20);
    const auto label = Label::create(Archive(ValueMap{{"text", "Hello, cats!"},
                                                      {"fontsize", 32},
                                                      {"width", 300},
                                                      {"height", 40},
                                                      {"x", 60},
                                                      {"y", 45},
                                                      {"color", 0x5C3317}}));
    label->attachTo(stage);
    const auto cat = SkeletonAnimation::create("cat_a_walk", false);
    cat->node().move(140, 260);
    cat->attachTo(stage);
    CompositeAnimation box("field_starter_pack");
    box.node().move(340, 240);
    box.attachTo(stage);
    const auto sparks = ParticleSystem::byResId("particles_key");
    sparks->source().move(380, 100);
    sparks->attachTo(stage);
    sparks->start();
    for (int i = 0; i < 20; ++i) {
        cat->tick();
        box.tick();
        sparks->tick();
    }
    FrameLoader fish([] {});
    fish.load("ui_icon_fish");
    Picture icon(fish.frame());
    icon.setTransform(Transform::scaling(2, 2).translate(10, 10));
    QuadBatch mask;
    mask.addRectangle({0, 0, 50, 100}, WHITE, 0.4);
    DisplayNodeMasked masked;
    masked.setRenderTextureSize(100, 100);
    masked.setMask(&mask);
    masked.move(200, 70);
    icon.attachTo(masked);
    masked.attachTo(stage);

    const auto look = [&] { return drawToBitmap(stage, 720, 480, 1.5).pixels; };
    const auto before = look();
    GpuDevice::instance().loseContext();
    GpuDevice::instance().restoreContext();
    EXPECT_NE(look(), before) << "the pages are still on their way";
    runUntil([&] { return look() == before; });
}

} // namespace quintfell
