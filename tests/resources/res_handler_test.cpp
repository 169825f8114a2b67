#include "core/serialization/byte_reader.h"
#include "resources/content_reader.h"
#include "resources/file_content.h"
#include "tests/support/test_resources.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

TEST(ResHandler, ListenersHearOfEveryLoadAndOfWhatIsThereAlready) {
    TestResources::text("texts_greeting", "Hello\r\nthere");
    std::vector<std::string> heard;
    IResHandler& greeting = ResPackManager::getHandler("texts_greeting");
    Subscription first;
    Subscription second;
    greeting.acquire(first, [&] {
        heard.push_back("first " + greeting.asText());
        second.end();
    });
    const auto hearSecond = [&] { heard.push_back("second"); };
    greeting.acquire(second, hearSecond, true);
    EXPECT_THAT(heard, ElementsAre("first Hello\nthere"));

    heard.clear();
    TestResources::text("texts_greeting", "Bye");
    first.end();
    TestResources::text("texts_greeting", "Gone");
    EXPECT_THAT(heard, ElementsAre("first Bye"));
}

TEST(ResHandler, WhatCannotBeHadSaysSoAtOnceAndMayStillCome) {
    int calls = 0;
    Subscription held;
    IResHandler& missing = ResPackManager::getHandler("ui_missing");
    missing.acquire(held, [&] { ++calls; });
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(missing.available() || missing.valid());
    EXPECT_EQ(missing.asText(), "");

    TestResources::picture("ui_missing", {1, 2, {1, 2, 3, 4, 5, 6, 7, 8}});
    EXPECT_EQ(calls, 2);
    ASSERT_TRUE(missing.frame());
    EXPECT_EQ(missing.frame()->originalBound, (Rectangle{0, 0, 1, 2}));

    IResHandler& empty = ResPackManager::getHandlerOrEmpty("");
    empty.acquire(held, [&] { ++calls; });
    EXPECT_EQ(calls, 3);
    EXPECT_TRUE(empty.available());
    EXPECT_EQ(empty.asText(), "");
}

TEST(ResHandler, DevelopersSeeWhatItIs) {
    TestResources::picture("o_picture", {1, 1, {0, 0, 0, 0}});
    TestResources::text("o_text", "");
    TestResources::asset("o_sound", "sound", {});
    TestResources::description("o_timer", ValueMap());
    TestResources::fail("o_failed");
    const std::pair<const char*, std::string> kinds[] = {
        {"o_picture", "Picture"}, {"o_text", "Text"}, {"o_sound", "Sound"}, {"o_timer", "Meta"}, {"o_failed", "null"}};
    for (const auto& [name, kind] : kinds)
        EXPECT_EQ(ResPackManager::getOrCreateIndexedResHandler(name).getTypeString(), kind) << name;

    const IResHandler& known = ResPackManager::getHandler("o_text");
    EXPECT_EQ(known.debug_buildStateReport(), "state: 2");
    EXPECT_EQ(known.debug_resLinkInfo(), " [ resId: o_text ] [ refCount: 0 ][ pack: unknown ]");
    const IResHandler& empty = ResPackManager::getHandlerOrEmpty("");
    EXPECT_EQ(empty.debug_buildStateReport(), "state: empty");
    EXPECT_EQ(empty.debug_resLinkInfo(), " [ ResHandler <empty>: ]");
    const IResHandler& unknown = ResPackManager::getHandler("o_unheard");
    EXPECT_EQ(unknown.debug_buildStateReport(), "state: unknown");
    EXPECT_EQ(unknown.debug_resLinkInfo(), " [ ResHandler <unknown>: <!o_unheard!>]");
}

TEST(ResHandler, BinaryResourcesGoToTheReaderOfTheirKind) {
    struct Sum : ResContent {
        int value = 0;
    };
    addContentReader({"Sum", std::string("\0SUM", 4), [](std::span<const std::uint8_t> data) {
                          ByteReader reader(data.subspan(4));
                          auto sum = std::make_shared<Sum>();
                          sum->value = reader.u8() + reader.u8();
                          return sum;
                      }});
    TestResources::binary("data_good", Value::Bytes{0, 'S', 'U', 'M', 3, 4});
    EXPECT_EQ(ResPackManager::getHandler("data_good").res<Sum>()->value, 7);

    const Value::Bytes cut = {0, 'S', 'U', 'M', 3};
    TestResources::binary("data_cut", cut);
    EXPECT_EQ(ResPackManager::getHandler("data_cut").res<BinaryFile>()->bytes(), cut);
}

} // namespace quintfell
