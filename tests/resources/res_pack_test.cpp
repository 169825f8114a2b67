#include "core/logger/logger.h"
#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "graphics/frame_link_counter.h"
#include "graphics/picture.h"
#include "graphics/tree_painter.h"
#include "platform/gpu/gpu_device.h"
#include "platform/loop/worker.h"
#include "resources/client_file_loader.h"
#include "resources/file_content.h"
#include "resources/packs_loader.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/picture_files.h"
#include "tests/support/pixels.h"
#include "tests/support/run_until.h"

#include <map>
#include <mutex>

namespace quintfell {

using testing::ElementsAre;

// Holds the client's files in memory. Loading a missing file fails at once, because the root folder doesn't exist.
class MemoryStorage final : public IFileStorage {
public:
    std::optional<Value::Bytes> getFileOrNull(const std::string& path) const override {
        const std::lock_guard lock(m_mutex);
        asked.push_back(path);
        if (misses > 0) {
            --misses;
            return std::nullopt;
        }
        const auto file = files.find(path);
        return file == files.end() ? std::nullopt : std::optional(file->second);
    }

    std::map<std::string, Value::Bytes> files; // changed only while nothing is being loaded
    mutable std::vector<std::string> asked;
    mutable int misses = 0; // so many of the next calls find nothing

private:
    mutable std::mutex m_mutex;
};

class ResPackTest : public testing::Test {
protected:
    ResPackTest() { ClientFileLoader::registerStorage(m_storage); }
    ~ResPackTest() override { ClientFileLoader::unRegisterStorage(m_storage); }

    // Returns true if the index could be read.
    bool loadIndex(const Value::Bytes& file) {
        m_storage->files["packs.amf"] = file;
        std::optional<bool> isRead;
        using Event = EvResIndexLoadComplete;
        EventsQueue& queue = EventsQueue::instance();
        const Subscription ok = queue.subscribe<Event>(Event::OK_ID, [&](Event&) { isRead = true; });
        const Subscription error = queue.subscribe<Event>(Event::ERROR_ID, [&](Event&) { isRead = false; });
        static int count = 0;
        ResPackManager::initFromUrl(concat("/nowhere/", ++count, "/"), {"de", "en", "common"});
        Worker::instance().catchUp();
        queue.processAll();
        return isRead.value();
    }

    // Adds an empty table of descriptions if there is none, because an index must have one.
    bool loadIndex(ValueMap index) {
        if (!index.contains("desc"))
            index.set("desc", ValueMap());
        return loadIndex(deflate(writeAmf3(std::move(index))));
    }

    // Loads an index of one pack that holds the given resources, and returns the pack.
    ResPack& loadOnePack(const Value& record, std::initializer_list<const char*> names) {
        ValueMap res;
        for (const char* name : names)
            res.set(name, ValueMap{{"en", Value::List{0}}});
        EXPECT_TRUE(loadIndex(ValueMap{{"packs", Value::List{record}}, {"res", res}}));
        return *ResPackManager::findPack(record["name"].text());
    }

    std::shared_ptr<MemoryStorage> m_storage = std::make_shared<MemoryStorage>();
    Subscription m_held;
};

static Value list(std::initializer_list<Value> values) {
    return Value::List(values);
}

static Value pack(const char* name, const char* format, const char* file = "") {
    return ValueMap{{"name", name}, {"format", format}, {"filePath", file}};
}

TEST_F(ResPackTest, IndexSettlesLocalePacksAndDescriptionOfEachResource) {
    const Value frames = list({ValueMap{{"frameX", 1}}});
    const Value res = ValueMap{
        {"a_page", ValueMap{{"common", list({0})}}},
        {"a_text", ValueMap{{"common", list({0})}, {"en", list({1, 7})}}},
        {"a_foreign", ValueMap{{"fr", list({0})}}},
    };
    const Value desc = ValueMap{
        {"a_button", ValueMap{{"common", ValueMap{{"atlas", "a_look"}}}}},
        {"a_look", ValueMap{{"common", ValueMap{{"res", "a_page"}, {"frames", frames}}}}},
        {"a_timer", ValueMap{{"en", ValueMap{{"period", 5}}}, {"common", ValueMap{{"period", 7}}}}},
        {"a_title", ValueMap{{"de", "Titel"}}},
    };
    const Value packs = list({pack("a0", "amf"), pack("a1", "amf"), pack("a2", "amf")});
    ASSERT_TRUE(loadIndex(ValueMap{{"packs", packs}, {"res", res}, {"desc", desc}}));

    const IResHandler& button = ResPackManager::getHandler("a_button");
    EXPECT_EQ(button.debug_referenceName(), "a_button->a_page");
    EXPECT_EQ(button.desc()["frames"], frames);
    EXPECT_EQ(button.desc()["res"].text(), "a_page");
    EXPECT_EQ(ResPackManager::getHandler("a_timer").asArchive().getInteger("period"), 5);
    EXPECT_TRUE(ResPackManager::getHandler("a_timer").available());
    EXPECT_EQ(ResPackManager::getHandler("a_title").asText(), "Titel");
    EXPECT_EQ(ResPackManager::debug_packContentListReport("a1"), "ResPack content list (a1):\na_text");

    Log log;
    for (int time = 0; time < 2; ++time) {
        ResPackManager::getHandler("a_foreign").acquire(m_held, [] {});
        EXPECT_THAT(log.take(), ElementsAre("W [ResHandler][fetch] trying fetch resource that has no packs or new in "
                                            "RawResManager"));
    }
    EXPECT_FALSE(ResPackManager::getHandler("a_foreign").valid());
}

TEST_F(ResPackTest, IndexTellsDevelopersWherePacksAndResourcesComeFrom) {
    const Value origRes = ValueMap{{"j_button", ValueMap{{"l", list({"fr", "en"})}, {"p", "ui.svg"}, {"n", "button"}}},
                                   {"j_page", ValueMap{{"l", list({"common"})}, {"p", "page.png"}}},
                                   {"j_foreign", ValueMap{{"l", list({"fr"})}, {"p", "x"}}}};
    const auto tagged = [](const char* name, std::initializer_list<Value> tags) {
        return ValueMap{{"name", name}, {"format", "amf"}, {"tags", list(tags)}};
    };
    const Value packs = list({tagged("j0", {"ui", "fx"}), tagged("j1", {"fx"}), tagged("j2", {"ui"})});
    const Value res = ValueMap{{"j_button", ValueMap{{"en", list({0, 1})}}}};
    ASSERT_TRUE(loadIndex(ValueMap{{"packs", packs}, {"res", res}, {"origRes", origRes}, {"images", list({"a.png"})}}));

    using Manager = ResPackManager;
    EXPECT_THAT(Manager::getPacksWithTag("ui"), ElementsAre(Manager::findPack("j0"))) << "the other serves nobody";
    EXPECT_THAT(Manager::getPacksWithTag("fx"), ElementsAre(Manager::findPack("j0"), Manager::findPack("j1")));
    EXPECT_EQ(Manager::getOrigFilename("j_button"), "en/ui.svg");
    EXPECT_EQ(Manager::getOrigInfileName("j_button"), "button");
    EXPECT_EQ(Manager::getOrigFilename("j_page"), "common/page.png");
    EXPECT_EQ(Manager::getOrigFilename("j_foreign") + Manager::getOrigFilename("j_unheard"), "");
    EXPECT_THAT(Manager::images(), ElementsAre(Value("a.png")));
}

TEST_F(ResPackTest, OnePackCanBePreloadedByItsName) {
    m_storage->files["k.amf"] = writeAmf3(ValueMap());
    ResPack& pack = loadOnePack(ValueMap{{"name", "k"}, {"format", "amf"}, {"filePath", "k.amf"}}, {"k_data"});
    Log log;
    EXPECT_EQ(ResPackManager::tryPreloadPack("k"), &pack);
    EXPECT_TRUE(ResPackManager::fetchingInProgress());
    EXPECT_EQ(ResPackManager::tryPreloadPack("k"), nullptr) << "it is on its way";
    Worker::instance().catchUp();
    EXPECT_EQ(pack.state(), ResPack::STATE_LOADED);
    EXPECT_FALSE(ResPackManager::fetchingInProgress());
    log.take();
    EXPECT_EQ(ResPackManager::tryPreloadPack("l"), nullptr);
    EXPECT_THAT(log.take(),
                ElementsAre("E Preload Pack not found: l", "E [ResPackManager][Preload Pack not found: l]"));
}

TEST_F(ResPackTest, AnotherTryKeepsWhatHasLoadedAndAsksForTheRestAgain) {
    m_storage->files["m0"] = writeAmf3(ValueMap());
    m_storage->files["m1"] = {0xFF};
    const auto toPreload = [](const char* name) {
        return ValueMap{{"name", name}, {"format", "amf"}, {"filePath", name}, {"preload", true}};
    };
    const Value in = ValueMap{{"en", list({0, 1})}};
    m_storage->files["packs.amf"] = deflate(writeAmf3(ValueMap{
        {"packs", list({toPreload("m0"), toPreload("m1")})}, {"res", ValueMap{{"m_data", in}}}, {"desc", ValueMap()}}));
    std::string end;
    const auto endWith = [&](const char* text) { return [&end, text] { end = text; }; };
    PacksLoader loader;
    using Event = EvResIndexLoadComplete;
    const Subscription indexed = EventsQueue::instance().subscribe<Event>(Event::OK_ID, [&](Event&) {
        loader.start(ResPackManager::getPreloads(), endWith("completed"), endWith("failed"));
    });
    for (const char* expected : {"failed", "completed"}) {
        end.clear();
        ResPackManager::initFromUrl("/nowhere/", {"en"});
        runUntil([&] { return !end.empty(); });
        EXPECT_EQ(end, expected);
        m_storage->files["m1"] = m_storage->files["m0"];
    }
    EXPECT_THAT(m_storage->asked, ElementsAre("packs.amf", "m0", "m1", "m1"));
}

TEST_F(ResPackTest, BrokenIndexIsRefused) {
    const auto described = [](const char* name, const char* target) {
        return ValueMap::Entry(name, ValueMap{{"common", ValueMap{{"res", target}}}});
    };
    const std::map<std::string, Value> indexes = {
        {"unknown kind of pack", ValueMap{{"packs", list({pack("b", "xml")})}}},
        {"circle", ValueMap{{"desc", ValueMap{described("b_1", "b_2"), described("b_2", "b_1")}}}},
        {"no data at the end", ValueMap{{"desc", ValueMap{described("b_1", "b_3")}}}},
        {"no descriptions", ValueMap{{"res", ValueMap{{"b_4", ValueMap()}}}}},
        {"nothing", Value()},
    };
    for (const auto& [fault, index] : indexes)
        EXPECT_FALSE(loadIndex(deflate(writeAmf3(index)))) << fault;
    EXPECT_FALSE(loadIndex(Value::Bytes{1, 2, 3}));
}

TEST_F(ResPackTest, IndexThatIsReadAnewListsItsOwnPacksOnce) {
    m_storage->files["n.png"] = pngFile({1, 2, 3, 255});
    const auto readWith = [&](const char* otherPack) {
        return loadIndex(ValueMap{{"packs", list({pack("n0", "atlas", "n.png"), pack(otherPack, "amf")})},
                                  {"res", ValueMap{{"n_page", ValueMap{{"en", list({0})}}}}}});
    };
    const auto loadPage = [&] {
        IResHandler& page = ResPackManager::getHandler("n_page");
        page.acquire(m_held, [] {});
        runUntil([&] { return page.available(); });
        return page.frame()->texture;
    };
    ASSERT_TRUE(readWith("n1"));
    const auto page = loadPage();
    ASSERT_TRUE(readWith("n2"));
    EXPECT_EQ(ResPackManager::debug_packsInfoReport(),
              "ResPack Info:\nlocales: \nPacks states: \n n0: 0\n n2: 0\nEmbeds loadled: ");
    EXPECT_EQ(loadPage(), page) << "what was cut from it needs no second page";
}

TEST(ResPack, SizesThatNoFileCanHaveCountAsNone) {
    for (const Value& size : {Value(-5), Value(1e300)}) {
        const auto pack = ResPack::tryCreate(Archive(ValueMap{{"format", "amf"}, {"fileSize", size}}));
        EXPECT_EQ(pack->progress().total, 0);
    }
}

TEST(ResPack, BrokenPictureInPlaceOfACarriedOneIsRefused) {
    const std::unique_ptr<ResPack> carried = ResPack::tryCreate(Archive(pack("boot", "as")));
    IndexedResHandler page("boot_page");
    page.setSource({"boot_page", "common", {carried.get()}});
    Value::Bytes file = pngFile({0, 0, 255, 255, 255, 0, 0, 255});
    file.resize(file.size() / 2); // the header is complete
    page.setRes(Value(ValueMap{{"kind", "picture"}, {"data", file}}));
    Worker::instance().catchUp();
    EXPECT_FALSE(page.valid());
}

TEST_F(ResPackTest, PictureComesBackIntoItsPageWhateverTookItAway) {
    m_storage->files["c.png"] = pngFile({0, 0, 255, 255, 255, 0, 0, 255});
    ASSERT_TRUE(loadIndex(ValueMap{
        {"packs", list({pack("c", "atlas", "c.png")})},
        {"res", ValueMap{{"c_page", ValueMap{{"common", list({0})}}}, {"c_same", ValueMap{{"common", list({0})}}}}}}));
    int calls = 0;
    Subscription other;
    IResHandler& page = ResPackManager::getHandler("c_page");
    page.acquire(m_held, [&] { ++calls; });
    ResPackManager::getHandler("c_same").acquire(other, [&] { ++calls; });
    EXPECT_FALSE(page.available());
    runUntil([&] { return calls == 2; });
    ASSERT_TRUE(page.frame());
    EXPECT_THAT(m_storage->asked, ElementsAre("packs.amf", "c.png"));

    const auto colour = [](const Frame& frame) { return pixelAt(drawToBitmap(Picture(frame), 2, 1), 1, 0); };
    const Frame frame = *page.frame();
    EXPECT_EQ(colour(frame), Pixel{0xFF0000FF});

    GpuDevice::instance().loseContext();
    GpuDevice::instance().restoreContext();
    EXPECT_EQ(colour(frame), Pixel{0x7F007FFF}) << "a coarse copy stands in";
    runUntil([&] { return colour(frame) == Pixel{0xFF0000FF}; });

    ResPackManager::disposePack(*ResPackManager::findPack("c"));
    EXPECT_FALSE(page.available());
    EXPECT_FALSE(frame.texture->loaded());
    const Picture shown(frame);
    runUntil([&] { return colour(frame) == Pixel{0xFF0000FF}; });
}

TEST_F(ResPackTest, PageThatMayBeUnloadedRestsWhileItIsNotDrawn) {
    m_storage->files["r.png"] = pngFile({0, 0, 255, 255, 255, 0, 0, 255});
    ResPack& resting = loadOnePack(
        ValueMap{{"name", "r"}, {"format", "atlas"}, {"filePath", "r.png"}, {"autoDisposed", true}}, {"r_page"});
    IResHandler& page = ResPackManager::getHandler("r_page");
    page.acquire(m_held, [] {});
    ResPackManager::disposePack(resting); // loading goes on, and the page keeps its file
    Worker::instance().catchUp();
    Picture picture(*page.frame());
    const auto colourAfter = [&](int frames, bool isShown) {
        picture.setVisible(isShown);
        for (int frame = 0; frame < frames; ++frame)
            TreePainter().drawOnWindow(picture, 1, 0);
        Worker::instance().catchUp();
        return pixelAt(drawToBitmap(Picture(*page.frame()), 2, 1), 1, 0);
    };
    m_storage->files.clear();

    EXPECT_EQ(colourAfter(40, true), Pixel{0xFF0000FF});
    EXPECT_EQ(colourAfter(2, false), Pixel{0xFF0000FF});
    EXPECT_EQ(colourAfter(20, false), Pixel{0x7F007FFF}) << "the coarse copy alone is left";
    GpuDevice::instance().loseContext();
    colourAfter(20, false);
    GpuDevice::instance().restoreContext();
    EXPECT_EQ(colourAfter(1, false), Pixel{0x7F007FFF}) << "and comes back alone";
    EXPECT_EQ(colourAfter(1, true), Pixel{0xFF0000FF}) << "it needs no file to come back";

    const Frame kept = *page.frame();
    colourAfter(20, false);
    m_storage->files["r.png"] = pngFile({0, 0, 255, 255, 255, 0, 0, 255});
    ResPackManager::disposePack(resting);
    runUntil([&] { return pixelAt(drawToBitmap(Picture(kept), 2, 1), 1, 0) == Pixel{0xFF0000FF}; });
}

TEST_F(ResPackTest, DataPacksHoldTextsFilesAndRecords) {
    const Value::Bytes sound = {1, 2, 3};
    const Value members = ValueMap{{"d_text", "a\r\nb"},
                                   {"d_sound", ValueMap{{"kind", "sound"}, {"data", sound}}},
                                   {"d_broken", ValueMap{{"kind", "picture"}, {"data", sound}}}};
    m_storage->files["d.swf"] = writeAmf3(ValueMap{{"Embeds_en", members}});
    m_storage->files["d.amf"] = writeAmf3(ValueMap{{"common", ValueMap{{"d_bytes", deflate(sound)}}}});
    const auto in = [](const char* name, const char* locale, int packIndex) {
        return ValueMap::Entry(name, ValueMap{{locale, list({packIndex})}});
    };
    ASSERT_TRUE(
        loadIndex(ValueMap{{"packs", list({pack("d0", "swf", "d.swf"), pack("d1", "amf", "d.amf")})},
                           {"res", ValueMap{in("d_text", "en", 0), in("d_sound", "en", 0), in("d_broken", "en", 0),
                                            in("d_missing", "en", 0), in("d_bytes", "common", 1)}}}));
    ResPackManager::getHandler("d_text").acquire(m_held, [] {});
    ResPackManager::getHandler("d_bytes").acquire(m_held, [] {});
    Worker::instance().catchUp();

    EXPECT_EQ(ResPackManager::getHandler("d_text").asText(), "a\nb");
    EXPECT_EQ(ResPackManager::getHandler("d_sound").res<SoundFile>()->bytes(), sound);
    EXPECT_EQ(ResPackManager::getHandler("d_bytes").res<BinaryFile>()->bytes(), sound);
    EXPECT_FALSE(ResPackManager::getHandler("d_broken").valid());
    EXPECT_EQ(ResPackManager::getHandler("d_missing").asText(), "<###>");
}

TEST_F(ResPackTest, PicturesOnOnePageOfADataPackShareItsTexture) {
    const auto page = [] { return ValueMap{{"kind", "picture"}, {"data", pngFile({1, 2, 3, 255})}}; };
    m_storage->files["p.swf"] = writeAmf3(ValueMap{{"Embeds_en", ValueMap{{"p_page", page()}, {"p_other", page()}}}});
    const Value inPack = ValueMap{{"en", list({0})}};
    const Value onPage = ValueMap{{"en", ValueMap{{"atlas", "p_page"}}}};
    ASSERT_TRUE(loadIndex(ValueMap{{"packs", list({pack("p0", "swf", "p.swf")})},
                                   {"res", ValueMap{{"p_page", inPack}, {"p_other", inPack}}},
                                   {"desc", ValueMap{{"p_left", onPage}, {"p_right", onPage}}}}));
    ResPackManager::getHandler("p_left").acquire(m_held, [] {});
    Worker::instance().catchUp();

    const auto textureOf = [](const char* name) { return ResPackManager::getHandler(name).frame()->texture; };
    EXPECT_EQ(textureOf("p_left"), textureOf("p_right"));
    EXPECT_NE(textureOf("p_left"), textureOf("p_other"));
}

TEST_F(ResPackTest, WaitingHandlesAreToldInTheEndWhateverHappens) {
    ResPackManager::overrideResourcesRevision("42");
    const auto in = [](const char* name, int packIndex) {
        return ValueMap::Entry(name, ValueMap{{"en", list({packIndex})}});
    };
    m_storage->files["e.amf"] =
        writeAmf3(ValueMap{{"en", ValueMap{{"e_bytes", deflate({})}, {"e_other", deflate({})}}}});
    Value dropsItsData = ValueMap{{"name", "e0"}, {"format", "amf"}, {"filePath", "e.amf"}, {"unload", "force"}};
    ASSERT_TRUE(loadIndex(ValueMap{{"packs", list({dropsItsData, pack("e1", "amf", "missing")})},
                                   {"res", ValueMap{in("e_bytes", 0), in("e_other", 0), in("e_gone", 1)}}}));

    std::string events;
    using Event = EvResPackLoadComplete;
    const auto note = [&](const char* end) { return [&, end](Event& event) { events += event.packName() + end; }; };
    const Subscription loaded = EventsQueue::instance().subscribe<Event>(Event::OK_ID, note(" loaded "));
    const Subscription failed = EventsQueue::instance().subscribe<Event>(Event::ERROR_ID, note(" failed "));

    // Nothing is read while the program is inactive.
    ResPackManager::delayPacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
    int calls = 0;
    IResHandler& bytes = ResPackManager::getHandler("e_bytes");
    bytes.acquire(m_held, [&] { ++calls; });
    Worker::instance().catchUp();
    EXPECT_EQ(calls, 0);
    ResPackManager::resumePacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
    Worker::instance().catchUp();
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(bytes.available());
    EXPECT_EQ(ResPackManager::findPack("e0")->state(), ResPack::STATE_INITIAL);
    EXPECT_TRUE(ResPackManager::getHandler("e_other").available()) << "taken before the pack dropped it";

    m_storage->asked.clear();
    IResHandler& gone = ResPackManager::getHandler("e_gone");
    gone.acquire(m_held, [&] { ++calls; });
    runUntil([&] { return calls == 2; });
    EXPECT_THAT(m_storage->asked, ElementsAre("missing", "missing", "missing"));
    EXPECT_FALSE(gone.valid());
    EXPECT_EQ(gone.asText(), "<###>");
    EventsQueue::instance().processAll();
    EXPECT_EQ(events, "e0 loaded e1 failed ");
}

TEST_F(ResPackTest, SetOfPacksLoadsWithProgressAndEndsOnce) {
    const auto toPreload = [](const char* name, const char* format, int size) {
        return ValueMap{{"name", name},    {"format", format}, {"filePath", name},
                        {"preload", true}, {"fileSize", size}, {"compile", "as"}};
    };
    m_storage->files["f1"] = pngFile({0, 0, 0, 0});
    m_storage->files["f2"] = writeAmf3(Value());
    const auto in = [](const char* name, int packIndex) {
        return ValueMap::Entry(name, ValueMap{{"en", list({packIndex})}});
    };
    ASSERT_TRUE(loadIndex(ValueMap{{"packs", list({toPreload("f0", "as", 0), toPreload("f1", "atlas", 1000),
                                                   toPreload("f2", "amf", 3000), toPreload("f3", "amf", 1)})},
                                   {"res", ValueMap{in("f_0", 0), in("f_1", 1), in("f_2", 2)}}}));
    const std::vector<ResPack*> packs = ResPackManager::getPreloads();
    ASSERT_EQ(packs.size(), 3u) << "one serves nobody";

    std::string end;
    const auto add = [&](const char* text) { return [&end, text] { end += text; }; };
    const auto load = [&](PacksLoader& loader, const std::vector<ResPack*>& set) {
        loader.start(set, add("completed"), add("failed"));
    };
    PacksLoader loader;
    EXPECT_EQ(loader.progress(), 0);
    load(loader, packs);
    EXPECT_EQ(end, "");
    EXPECT_LT(loader.progress(), 0.1);
    runUntil([&] { return !end.empty(); });
    EXPECT_EQ(end, "completed");
    EXPECT_EQ(loader.progress(), 1);

    end.clear();
    load(loader, packs);
    EXPECT_EQ(end, "completed") << "nothing left to wait for";
    load(loader, {});
    EXPECT_EQ(end, "completedcompleted");

    end.clear();
    load(loader, {ResPackManager::findPack("f3")});
    runUntil([&] { return !end.empty(); });
    load(loader, {ResPackManager::findPack("f3")});
    EXPECT_EQ(end, "failedfailed");
}

TEST_F(ResPackTest, PacksLoadSideBySideOnlyWhenAskedTo) {
    m_storage->files["s.amf"] = writeAmf3(ValueMap());
    for (const auto mode : {PacksLoader::IN_SERIES, PacksLoader::IN_PARALLEL}) {
        ASSERT_TRUE(loadIndex(ValueMap{{"packs", list({pack("s0", "amf", "s.amf"), pack("s1", "amf", "s.amf")})}}));
        ResPack* second = ResPackManager::findPack("s1");
        int completed = 0;
        PacksLoader loader(mode);
        const auto count = [&] { ++completed; };
        loader.start({ResPackManager::findPack("s0"), second}, count, nullptr);
        EXPECT_EQ(second->state() == ResPack::STATE_FETCHING, mode == PacksLoader::IN_PARALLEL);
        Worker::instance().catchUp();
        EXPECT_EQ(completed, 1);
    }
}

TEST_F(ResPackTest, AnotherSetCanFollowOneThatFailsAtOnce) {
    const Value hasNoRoom =
        ValueMap{{"name", "t0"}, {"format", "atlas"}, {"size", ValueMap{{"width", 100'000}, {"height", 100'000}}}};
    m_storage->files["t.amf"] = writeAmf3(ValueMap());
    ASSERT_TRUE(
        loadIndex(ValueMap{{"packs", list({hasNoRoom, pack("t1", "amf", "t.amf"), pack("t2", "amf", "t.amf")})}}));
    ResPack* const notWanted = ResPackManager::findPack("t1");
    bool isCompleted = false;
    PacksLoader loader(PacksLoader::IN_PARALLEL);
    const auto complete = [&] { isCompleted = true; };
    const auto loadAnother = [&] { loader.start({ResPackManager::findPack("t2")}, complete, nullptr); };
    loader.start({ResPackManager::findPack("t0"), notWanted}, nullptr, loadAnother);
    EXPECT_EQ(notWanted->state(), ResPack::STATE_INITIAL);
    Worker::instance().catchUp();
    EXPECT_TRUE(isCompleted);
}

TEST_F(ResPackTest, PackThatCouldNotBeDownloadedIsAskedForAgainAfterARest) {
    FakeClock clock;
    Log log;
    ResPack& lost = loadOnePack(pack("g", "amf", "g.amf"), {"g_first", "g_second", "g_late"});
    IResHandler& first = ResPackManager::getHandler("g_first");
    IResHandler& second = ResPackManager::getHandler("g_second");
    const auto triesOf = [&](IResHandler& handler, Subscription& held, const IResHandler::Listener& listener) {
        m_storage->asked.clear();
        handler.acquire(held, listener);
        runUntil([&] { return lost.state() != ResPack::STATE_FETCHING; });
        return m_storage->asked.size();
    };
    std::string heard;
    Subscription other;
    EXPECT_EQ(triesOf(first, m_held, [&] { heard = first.asText(); }), 3u);
    EXPECT_THAT(log.take(), testing::Contains("W [ResPackAmf][g][fetch retry: 2]"));
    clock.advance(4999);
    EXPECT_EQ(triesOf(second, other, [] {}), 0u);
    clock.advance(1);
    EXPECT_EQ(triesOf(second, other, [] {}), 3u);

    // This fetch succeeds, and the next one has three tries again.
    clock.advance(5000);
    m_storage->misses = 1;
    m_storage->files["g.amf"] = writeAmf3(ValueMap{{"en", ValueMap{{"g_first", "1"}, {"g_second", "2"}}}});
    second.request();
    runUntil([&] { return second.available(); });
    EXPECT_EQ(heard, "1") << "who was told of the failure hears of this too";
    ResPackManager::disposePack(lost);
    m_storage->files.clear();
    EXPECT_EQ(triesOf(second, other, [] {}), 3u);

    // A pack that was disposed needs no rest, also for who came during it.
    IResHandler& late = ResPackManager::getHandler("g_late");
    EXPECT_EQ(triesOf(late, other, [] {}), 0u);
    ResPackManager::disposePack(lost);
    EXPECT_EQ(triesOf(late, other, [] {}), 3u);

    // It also comes to those who don't ask again.
    m_storage->files["g.amf"] = writeAmf3(ValueMap{{"en", ValueMap{{"g_late", "3"}}}});
    clock.advance(30'000);
    runUntil([&] { return late.available(); });
    ResPackManager::disposePack(lost);

    m_storage->files["g.amf"] = {0xFF};
    for (const std::size_t tries : {1, 0}) {
        clock.advance(5000);
        EXPECT_EQ(triesOf(second, other, [] {}), tries) << "what can't be decoded stays failed";
    }
}

TEST_F(ResPackTest, PageThatFoundNoRoomIsAskedForAgainAfterARest) {
    struct Hog final : IFrameSource {
        std::string name() const override { return "hog"; }
        std::int64_t sizePixels() const override { return 1'000'000'000; }
        bool isAutoDisposed() const override { return false; }
        void unloadPage() override {}
    } hog;
    FakeClock clock;
    const auto hogsPage = Texture::fromBitmap(Bitmap::transparent(1, 1));
    m_storage->files["h.png"] = pngFile({0, 0, 0, 0});
    loadOnePack(pack("h", "atlas", "h.png"), {"h_page"});
    IResHandler& page = ResPackManager::getHandler("h_page");

    FrameLinkCounter::registerSource(*hogsPage, hog);
    page.acquire(m_held, [] {});
    FrameLinkCounter::unregisterSource(hog);
    EXPECT_FALSE(page.valid());
    clock.advance(5000);
    page.acquire(m_held, [] {});
    runUntil([&] { return page.available(); });
}

TEST_F(ResPackTest, PageThatTheGpuRefusesIsAskedForAgainAfterARest) {
    FakeClock clock;
    GpuDevice& gpu = GpuDevice::instance();
    const int longestSide = gpu.longestSide();
    m_storage->files["j.png"] = pngFile({0, 0, 0, 0});
    loadOnePack(pack("j", "atlas", "j.png"), {"j_page"});
    IResHandler& page = ResPackManager::getHandler("j_page");

    gpu.limitSides(0);
    page.acquire(m_held, [] {});
    runUntil([&] { return !page.valid(); });
    gpu.limitSides(longestSide);
    clock.advance(5000);
    page.acquire(m_held, [] {});
    runUntil([&] { return page.available(); });
}

TEST_F(ResPackTest, PageThatIsDroppedWhileItLoadsStillTellsThoseWhoWait) {
    m_storage->files["i.png"] = pngFile({0, 0, 0, 0});
    ResPack& page = loadOnePack(pack("i", "atlas", "i.png"), {"i_page"});
    int told = 0;
    const auto count = [&] { ++told; };
    ResPackManager::getHandler("i_page").acquire(m_held, count);
    PacksLoader loader;
    loader.start({&page}, count, nullptr);
    ResPackManager::disposePack(page);
    runUntil([&] { return told == 2; });
    EXPECT_TRUE(ResPackManager::getHandler("i_page").available());
}

} // namespace quintfell
