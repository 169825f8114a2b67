// The sample content as the game itself reads it.

#include "core/events/events_queue.h"
#include "display/animation/composite_animation.h"
#include "display/animation/composite_animation_desc.h"
#include "display/content_readers.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/tree_painter.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "tests/support/log.h"
#include "tests/support/pixels.h"
#include "tests/support/run_until.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace quintfell {

static void readIndex() {
    registerDisplayReaders();
    bool isRead = false;
    const Subscription ok = EventsQueue::instance().subscribe<EvResIndexLoadComplete>(
        EvResIndexLoadComplete::OK_ID, [&](EvResIndexLoadComplete&) { isRead = true; });
    ResPackManager::initFromUrl(CLIENT_FOLDER "/", {"en", "common"});
    runUntil([&] {
        EventsQueue::instance().processAll();
        return isRead;
    });
}

static void load(const std::string& name) {
    IResHandler& handler = ResPackManager::getHandler(name);
    Subscription listener;
    handler.acquire(listener, [] {});
    runUntil([&] { return handler.available() || !handler.valid(); });
    EXPECT_TRUE(handler.available()) << name;
}

// Plays it to its end and answers how many pixels were ever covered in a frame.
static int play(IAnimatedElementRestartable& animation) {
    constexpr int SIDE = 400;
    DisplayNode stage;
    animation.node().attachTo(stage);
    animation.node().move(SIDE / 2, SIDE / 2);
    int covered = 0;
    for (int frame = 0; frame < 1000 && !animation.complete(); ++frame) {
        if (frame % 10 == 0)
            covered = std::max(covered, coveredArea(drawToBitmap(stage, SIDE, SIDE)));
        animation.tick();
    }
    EXPECT_TRUE(animation.complete());
    return covered;
}

TEST(Content, EveryResourceLoadsAndEveryAnimationPlays) {
    Log log;
    readIndex();
    const std::vector<std::string> names = ResPackManager::getIndexedRes();
    ASSERT_FALSE(names.empty());
    for (const std::string& name : names)
        load(name);

    for (const std::string& name : names) {
        const IResHandler& handler = ResPackManager::getHandler(name);
        const bool isMotionOnly = name.starts_with("ui_transform_");
        if (handler.res<CompositeAnimationDesc>() && !isMotionOnly) {
            CompositeAnimation animation(name);
            EXPECT_GT(play(animation), 0) << name;
        }
        if (handler.desc()["skeleton"].isText()) {
            EXPECT_GT(play(*SkeletonAnimation::create(name, false)), 0) << name;
        }
    }
    for (const std::string& line : log.take())
        EXPECT_FALSE(line.starts_with("E ") || line.starts_with("W ")) << line;
}

} // namespace quintfell
