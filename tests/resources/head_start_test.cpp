/*
 * Checks the head start, which reads the index and the pictures to preload before the resource
 * manager asks for them. begin starts it for one root, takeIndex and takePage hand out each result
 * once, and end finishes it. The second test lets ResPackManager use such an index while another
 * is still loading.
 */
#include "core/events/events_queue.h"
#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/serialization/replace_file.h"
#include "core/text/bytes.h"
#include "platform/loop/worker.h"
#include "resources/head_start.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "tests/support/picture_files.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(HeadStart, HandsOutTheIndexAndThePagesToPreloadOnce) {
    const TemporaryFolder folder;
    const std::string root = folder.path().string() + "/";
    const auto pack = [](const char* file, const char* format, bool isToPreload) {
        return ValueMap{{"filePath", file}, {"format", format}, {"preload", isToPreload}};
    };
    // Only a.png and missing.png are started. The others aren't marked for preloading, aren't
    // pictures, or lie outside the root.
    const Value packs =
        Value::List{pack("a.png", "atlas", true), pack("later.png", "atlas", false), pack("data.amf", "amf", true),
                    pack("missing.png", "webp", true), pack("../a.png", "atlas", true)};
    replaceFile(root + "packs.amf", textOf(deflate(writeAmf3(ValueMap{{"packs", packs}}))));
    // Eight bytes are two pixels of four channels, hence the width of 2 below.
    replaceFile(root + "a.png", textOf(pngFile({255, 0, 0, 255, 0, 0, 255, 255})));

    HeadStart::begin(root);
    // Asking for another root gives nothing and leaves the index for the right one.
    EXPECT_FALSE(HeadStart::takeIndex("/elsewhere/"));
    const std::optional<Value> index = HeadStart::takeIndex(root);
    ASSERT_TRUE(index);
    EXPECT_EQ((*index)["packs"], packs);
    EXPECT_FALSE(HeadStart::takeIndex(root));

    const HeadStart::Page page = HeadStart::takePage("a.png");
    ASSERT_TRUE(page);
    EXPECT_EQ(page->get()->pixels.width, 2);
    for (const char* path : {"a.png", "later.png", "data.amf", "../a.png"})
        EXPECT_FALSE(HeadStart::takePage(path)) << path;
    // Its loading was started, so there is a page to take, but the page holds no picture.
    EXPECT_FALSE(HeadStart::takePage("missing.png")->get());
    HeadStart::end();

    replaceFile(root + "packs.amf", "broken");
    HeadStart::begin(root);
    EXPECT_FALSE(HeadStart::takeIndex(root));
}

TEST(HeadStart, ItsIndexTakesThePlaceOfOneThatStillLoads) {
    const TemporaryFolder folder;
    const std::string root = folder.path().string() + "/";
    const Value packs = Value::List{ValueMap{{"name", "early"}, {"format", "amf"}}};
    replaceFile(root + "packs.amf", textOf(deflate(writeAmf3(ValueMap{{"packs", packs}, {"desc", ValueMap()}}))));
    using Event = EvResIndexLoadComplete;
    EventsQueue& queue = EventsQueue::instance();
    std::string told;
    const Subscription ok = queue.subscribe<Event>(Event::OK_ID, [&](Event&) { told += "ok "; });
    const Subscription error = queue.subscribe<Event>(Event::ERROR_ID, [&](Event&) { told += "error "; });

    ResPackManager::initFromUrl("/elsewhere/", {"en"});
    HeadStart::begin(root);
    ResPackManager::initFromUrl(root, {"en"});
    // The index is there at once, without any turn of the loop.
    EXPECT_TRUE(ResPackManager::findPack("early"));
    // Lets the load from the first root finish. Its outcome must no longer be told, so a single
    // "ok" remains.
    Worker::instance().catchUp();
    queue.processAll();
    EXPECT_EQ(told, "ok ");
}

} // namespace quintfell
