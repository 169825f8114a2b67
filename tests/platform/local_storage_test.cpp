#include "core/timers/clock.h"
#include "platform/loop/device_loop.h"
#include "platform/store/local_storage.h"
#include "tests/support/log.h"
#include "tests/support/temporary_folder.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <thread>

namespace quintfell {

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct LocalStorageTest : testing::Test {
    const TemporaryFolder temporary;
    const fs::path folder = temporary.path();
    const fs::path file = folder / "player_info.json";
    Log log;
};

} // namespace

TEST_F(LocalStorageTest, KeepsValuesOfEachKindForTheNextRun) {
    const Value::Bytes bytes = {0, 1, 255};
    {
        LocalStorage store("player_info", folder / "new");
        EXPECT_EQ(store.getInt("counter", 3), 3);
        store.set("counter", 5);
        store.set("mute", true);
        store.set("token", "a \"b\" ü");
        store.set("player", bytes);
        store.set("none", 1);
        store.set("none", nullptr);
        store.set("impossible", std::nan(""));
    }
    const LocalStorage store("player_info", folder / "new");
    EXPECT_EQ(store.getInt("counter", 0), 5);
    EXPECT_TRUE(store.getBoolean("mute", false));
    EXPECT_EQ(store.getString("token"), "a \"b\" ü");
    EXPECT_EQ(store.getByteArray("player"), bytes);
    EXPECT_EQ(store.getInt("none", 7), 0);
    EXPECT_FALSE(store.getBoolean("none", true));
    EXPECT_EQ(store.getString("none", "default"), "default");
    EXPECT_EQ(store.getString("impossible", "default"), "default");
    EXPECT_EQ(store.getByteArray("never set", bytes), bytes);

    // Values that are read as another type
    EXPECT_EQ(store.getString("counter"), "5");
    EXPECT_TRUE(store.getBoolean("counter", false));
    EXPECT_EQ(store.getInt("mute", 0), 1);
    EXPECT_EQ(store.getInt("token", 9), 0);
    EXPECT_THAT(store.getByteArray("token", bytes), IsEmpty());
    EXPECT_THAT(log.take(), IsEmpty());
}

TEST_F(LocalStorageTest, TakesATextAsANumberOnlyAsAWhole) {
    LocalStorage store("player_info", folder);
    const std::map<std::string, int> cases{{"12", 12}, {" -7.9 ", -7}, {"4294967297", 1}, {"12abc", 0}, {"", 0}};
    for (const auto& [text, number] : cases) {
        store.set("text", text);
        EXPECT_EQ(store.getInt("text", 3), number) << text;
    }
}

TEST_F(LocalStorageTest, FileIsTheUsersAloneAndReplacedAsAWhole) {
    fs::permissions(folder, fs::perms::all);
    LocalStorage store("player_info", folder);
    store.set("token", "secret");
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all);

    const fs::path former = folder / "former";
    fs::create_hard_link(file, former);
    store.set("token", "another");
    std::ifstream in(former);
    EXPECT_THAT(std::string(std::istreambuf_iterator<char>(in), {}), HasSubstr("secret"));

    store.reset();
    EXPECT_EQ(LocalStorage("player_info", folder).getString("token", "none"), "none");
}

TEST_F(LocalStorageTest, BrokenFileIsSetAside) {
    std::ofstream(file) << R"({"token": "sec)";
    LocalStorage store("player_info", folder);
    EXPECT_THAT(log.take(), ElementsAre(HasSubstr("starting empty")));
    EXPECT_TRUE(fs::exists(file.string() + ".broken"));
    store.set("token", "new");
    EXPECT_EQ(LocalStorage("player_info", folder).getString("token"), "new");
}

TEST_F(LocalStorageTest, WorksInMemoryWhereNoFileCanBe) {
    std::ofstream(folder / "taken") << "a file where the folder should be";
    LocalStorage store("player_info", folder / "taken");
    EXPECT_THAT(log.take(), ElementsAre(HasSubstr("[LocalStorage][initStorage] creation exeption. ErrorId:")));
    store.set("counter", 5);
    EXPECT_EQ(store.getInt("counter", 0), 5);
    EXPECT_THAT(log.take(), IsEmpty());

    fs::remove(folder / "taken");
    store.reset();
    store.set("counter", 6);
    EXPECT_EQ(LocalStorage("player_info", folder / "taken").getInt("counter", 0), 6);
}

TEST_F(LocalStorageTest, WhatCouldNotBeSavedIsSavedAsSoonAsItCanBe) {
    std::int64_t now = 0;
    Clock::replace([&] { return now; });
    const fs::path inner = folder / "inner";
    auto store = std::make_unique<LocalStorage>("player_info", inner);
    const auto wait = [&] {
        now += 10'000;
        DeviceLoop::instance().run({});
    };
    const std::vector<std::pair<std::string, std::function<void()>>> cases{
        {"later", wait},
        {"when it is set again", [&] { store->set("token", "when it is set again"); }},
        {"at the end", [&] { store.reset(); }}};
    for (const auto& [token, act] : cases) {
        fs::remove_all(inner);
        store->set("token", token);
        EXPECT_THAT(log.take(), ElementsAre(HasSubstr("[LocalStorage][tryFlush]")));
        fs::create_directory(inner);
        act();
        EXPECT_EQ(LocalStorage("player_info", inner).getString("token"), token);
    }
    Clock::replace(nullptr);
}

TEST_F(LocalStorageTest, TwoProgramsThatSaveAtOnceLoseNothing) {
    LocalStorage store("player_info", folder);
    const pid_t other = ::fork();
    store.set(other == 0 ? "token" : "choice", "mine");
    for (int i = 0; i < 50; ++i)
        store.change("counter", [](const Value& count) { return count.number() + 1; });
    if (other == 0)
        ::_exit(log.take().empty() ? 0 : 1);
    int status = -1;
    ::waitpid(other, &status, 0);
    EXPECT_EQ(status, 0);
    const LocalStorage next("player_info", folder);
    EXPECT_EQ(next.getInt("counter", 0), 100);
    EXPECT_EQ(next.getString("token") + next.getString("choice"), "minemine");
    EXPECT_EQ(store.getString("token"), "") << "a running game doesn't turn into another player";
    EXPECT_THAT(log.take(), IsEmpty());
}

TEST_F(LocalStorageTest, AStartWaitsForAnotherProgramsWrite) {
    const int writer = ::open(folder.c_str(), O_RDONLY | O_CLOEXEC);
    ::flock(writer, LOCK_EX);
    std::ofstream(file) << R"({"token": "ke)";
    std::thread rest([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        std::ofstream(file) << R"({"token": "kept"})";
        ::close(writer);
    });
    EXPECT_EQ(LocalStorage("player_info", folder).getString("token"), "kept");
    rest.join();
    EXPECT_THAT(log.take(), IsEmpty());
}

} // namespace quintfell
