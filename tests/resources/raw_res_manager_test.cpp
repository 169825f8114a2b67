/*
 * Checks loose files, which are listed in raw.yaml and take their place among the resources beside
 * or instead of packed ones. RawEntry derives names, locations and descriptions from one line of
 * the list. RawResManager loads all entries, gives them to the handlers of ResPackManager and
 * posts one event for success or failure. The fixture writes files to a temporary folder, starts a
 * reload and waits for that event, so each check sees a settled state.
 */
#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/serialization/yaml.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "resources/file_content.h"
#include "resources/raw_entry.h"
#include "resources/raw_res_manager.h"
#include "resources/res_events.h"
#include "resources/res_pack.h"
#include "resources/res_pack_manager.h"
#include "sandbox/web_server/web_server.h"
#include "tests/support/picture_files.h"
#include "tests/support/run_until.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace quintfell {

TEST(RawEntry, NamesResourcesAfterTheirPlaceAndDescriptionsAfterTheirNeighbours) {
    // The first folder and the ending are dropped, and the rest is joined by underscores.
    EXPECT_EQ(RawEntry("gfx/ui/icons/cat.png").resourceName(), "ui_icons_cat");
    // What follows the first colon is the place to load from, while the name still comes from the
    // part before it. Further colons belong to the location, so a web address can stand there.
    EXPECT_EQ(RawEntry("gfx\\ui//main.yaml:other/x.yaml").resourceName(), "ui_main");
    EXPECT_EQ(RawEntry("gfx\\ui//main.yaml:other\\x.yaml").descFileName(), "other/x.yaml");
    EXPECT_EQ(RawEntry("gfx/cat.png:http://a\\b//cat.png").location(), "http://a/b/cat.png");
    EXPECT_EQ(RawEntry("gfx/ui/icons/", "loose/").resourceName("a/b"), "ui_icons_a_b");
    // A picture is described in _.yaml in its own folder. A YAML file, as above, is its own
    // description.
    EXPECT_EQ(RawEntry("gfx/ui/cat.png", "loose/").descFileName(), "loose/gfx/ui/_.yaml");

    // "$" stands for the resource's own name, "$_" for that of its file and "$__" for that of the
    // folder. For run in hero.swf these are fx_hero_run, fx_hero and fx. A name after "$$" or
    // without a dollar is taken as it stands.
    const Value file = readYaml("hero: {run: {next: [$jump, $_jump, $__jump, $$run, run]}, empty: }\n"
                                "cat: {next: $_idle}");
    const RawEntry hero("gfx/fx/hero.swf|run");
    EXPECT_EQ(hero.description(file, "run")->toText(), "[map]");
    EXPECT_EQ((*hero.description(file, "run"))["next"].toText(), "fx_hero_run_jump,fx_hero_jump,fx_jump,run,run");
    // A key without a value is an empty description, whereas a missing key is none at all.
    EXPECT_EQ(hero.description(file, "empty"), Value(ValueMap()));
    EXPECT_EQ(hero.description(file, "walk"), std::nullopt);
    EXPECT_EQ((*RawEntry("gfx/ui/icons/cat.png").description(file))["next"].text(), "ui_icons_cat_idle");
}

class RawResManagerTest : public testing::Test {
protected:
    void write(const std::string& path, std::string_view text) const {
        std::filesystem::create_directories((m_root / path).parent_path());
        std::ofstream(m_root / path, std::ios::binary) << text;
    }

    void write(const std::string& path, const Value::Bytes& data) const { write(path, textOf(data)); }

    // Returns true if everything could be loaded.
    bool reload(RawResManager& manager) const { return reload(manager, m_root.string() + "/"); }

    static bool reload(RawResManager& manager, const std::string& rootUrl) {
        // Stays empty until one of the two events comes. Both are subscribed to before the reload
        // starts, so neither can be missed.
        std::optional<bool> isLoaded;
        using Event = EvRawLoadComplete;
        EventsQueue& queue = EventsQueue::instance();
        const Subscription ok = queue.subscribe<Event>(Event::OK_ID, [&](Event&) { isLoaded = true; });
        const Subscription error = queue.subscribe<Event>(Event::ERROR_ID, [&](Event&) { isLoaded = false; });
        manager.reload(rootUrl);
        runUntil([&] { return isLoaded.has_value(); });
        return isLoaded.value();
    }

    // Must be declared before m_root, which is initialised from it.
    const TemporaryFolder m_folder;
    const std::filesystem::path m_root = m_folder.path();
    RawResManager m_manager;
};

TEST_F(RawResManagerTest, LooseFilesOfEveryKindTakeTheirPlaces) {
    // Without a raw.yaml there is nothing to do, which counts as success. A file that exists but
    // is empty fails, as a later test shows.
    EXPECT_TRUE(reload(m_manager)) << "nothing is listed";

    // A table gives one resource for each row, and names after "|" pick single parts of a library.
    // The last entry is kept whole, and the %20 in its location stands for a space.
    write("raw.yaml", "resPath: loose/\n"
                      "include: [gfx/l/cat.png, conf/l/timer.yaml, texts/l.csv, 'lib/l.swf|title|walk',\n"
                      "  'lib/whole.swf:loose%20cats/whole.swf']");
    write("loose/gfx/l/cat.png", pngFile({255, 0, 0, 255, 0, 0, 0, 0}));
    write("loose/gfx/l/_.yaml", "cat: {fps: 5}");
    write("loose/conf/l/timer.yaml", "period: 7");
    // The row that starts with "#" is a remark, and the last one has no text. Row "a" becomes the
    // resource l_a.
    write("loose/texts/l.csv", "name,text\n#note,x\na,Hello\nb");
    // The library holds "title" but not "walk". The reload succeeds all the same, and only l_walk
    // stays invalid.
    write("loose/lib/l.swf", writeAmf3(ValueMap{{"Embeds_en", ValueMap{{"title", "Cats"}}}}));
    write("loose cats/whole.swf", writeAmf3(ValueMap()));
    int calls = 0;
    Subscription held;
    const auto count = [&] { ++calls; };
    // Acquired before anything is known under this name. The callback must run once when the
    // reload brings the picture.
    ResPackManager::getHandler("l_cat").acquire(held, count, true);
    EXPECT_TRUE(reload(m_manager));

    EXPECT_EQ(calls, 1);
    ASSERT_TRUE(ResPackManager::getHandler("l_cat").frame());
    EXPECT_EQ(ResPackManager::getHandler("l_cat").frame()->region.width, 2);
    EXPECT_EQ(ResPackManager::getHandler("l_cat").desc()["fps"].number(), 5);
    EXPECT_EQ(ResPackManager::getHandler("l_timer").asArchive().getInteger("period"), 7);
    EXPECT_EQ(ResPackManager::getHandler("l_a").asText(), "Hello");
    EXPECT_EQ(ResPackManager::getHandler("l_title").asText(), "Cats");
    EXPECT_FALSE(ResPackManager::getHandler("l_walk").valid());
    EXPECT_TRUE(ResPackManager::getHandler("whole").res<BinaryFile>());

    // A missing file affects only its own resource, and only until it is back. A broken description is ignored.
    std::filesystem::rename(m_root / "loose/gfx/l/cat.png", m_root / "cat.png");
    write("loose/conf/l/timer.yaml", "period: [");
    EXPECT_FALSE(reload(m_manager));
    EXPECT_FALSE(ResPackManager::getHandler("l_cat").available());
    // The value of the last readable description is kept. The reload failed because of the
    // picture, not because of this file.
    EXPECT_EQ(ResPackManager::getHandler("l_timer").asArchive().getInteger("period"), 7);
    std::filesystem::rename(m_root / "cat.png", m_root / "loose/gfx/l/cat.png");
    EXPECT_TRUE(reload(m_manager));
    EXPECT_TRUE(ResPackManager::getHandler("l_cat").available());
}

TEST_F(RawResManagerTest, ALooseFileReplacesWhatALoadedPackHoldsEvenBeforeAnyoneAskedForIt) {
    const Value pack = ValueMap{{"name", "p0"}, {"format", "swf"}, {"filePath", "p.swf"}};
    const Value resources = ValueMap{{"p_title", ValueMap{{"en", Value::List{0}}}}};
    write("packs.amf",
          deflate(writeAmf3(ValueMap{{"packs", Value::List{pack}}, {"res", resources}, {"desc", ValueMap()}})));
    write("p.swf", writeAmf3(ValueMap{{"Embeds_en", ValueMap{{"p_title", "packed"}}}}));
    ResPackManager::initFromUrl(m_root.string() + "/", {"en"});
    runUntil([] { return ResPackManager::findPack("p0") != nullptr; });
    ResPackManager::findPack("p0")->preload();
    // The pack must be loaded completely before the loose file comes, while nobody has acquired
    // p_title yet. This is the order in which the packed text could wrongly win.
    runUntil([] { return ResPackManager::findPack("p0")->state() == ResPack::STATE_LOADED; });

    write("raw.yaml", "include: [texts/p.csv]");
    write("texts/p.csv", "name,text\ntitle,loose");
    EXPECT_TRUE(reload(m_manager));
    EXPECT_EQ(ResPackManager::getHandler("p_title").asText(), "loose");
}

TEST_F(RawResManagerTest, FailsForAListOrAFileThatCannotBeRead) {
    write("gfx/broken.png", "no picture");
    // An unreadable list or picture fails. Disabled lists aren't followed, so their missing
    // picture does no harm, entries that aren't text are skipped, and a missing description is
    // tolerated.
    const std::pair<const char*, bool> cases[] = {
        {"include: [", false},
        {"", false},
        {"include: [gfx/broken.png]", false},
        {"{disabled: true, include: [gfx/missing.png]}", true},
        {"include: [5]", true},
        {"include: [conf/missing.yaml]", true},
    };
    for (const auto& [list, isLoaded] : cases) {
        write("raw.yaml", list);
        EXPECT_EQ(reload(m_manager), isLoaded) << list;
    }
}

TEST_F(RawResManagerTest, AClientOnTheWebCannotNameAFileOfThisMachine) {
    write("users.csv", "name,text\ntom,secret");
    WebServer server;
    server.route("/client/raw.yaml",
                 WebServer::Answer{concat("include: ['texts/web.csv:", m_root.string(), "/users.csv']")});
    EXPECT_FALSE(reload(m_manager, server.url("/client/")));
}

TEST_F(RawResManagerTest, AReloadSettlesWhatTheOneThatItOvertookWaitedFor) {
    write("raw.yaml", "include: [gfx/o/slow.png, conf/o/quick.yaml]");
    write("gfx/o/slow.png", pngFile({0, 0, 0, 0}));
    IResHandler& slow = ResPackManager::getHandler("o_slow");
    int calls = 0;
    Subscription held;
    const auto count = [&] { ++calls; };
    slow.acquire(held, count, true);

    // Descriptions are read first, so the picture is still being loaded when this callback runs.
    Subscription overtaking;
    ResPackManager::getHandler("o_quick").acquire(
        overtaking,
        [&] {
            // The new list is empty and the second reload starts inside the first, so o_slow is no
            // longer listed when its picture would arrive.
            write("raw.yaml", "include: []");
            m_manager.reload(m_root.string() + "/");
        },
        true);
    EXPECT_TRUE(reload(m_manager));
    EXPECT_FALSE(slow.valid());
    // Whoever waited for the picture is called exactly once, although it never becomes valid.
    // Without that call they would wait forever.
    EXPECT_EQ(calls, 1);
}

} // namespace quintfell
