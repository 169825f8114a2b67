/*
 * Checks where a client file is looked for and which paths are allowed. Registered storages are
 * asked first, then the root given to ResPackManager, which may be a folder or a web address. The
 * helper load turns the loader's callback into a return value.
 */
#include "resources/client_file_loader.h"
#include "resources/client_path.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "sandbox/web_server/web_server.h"
#include "tests/support/run_until.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace quintfell {

// Returns the content of the file that is loaded for a path, or "failed".
static std::string load(const std::string& path, const std::string& revision) {
    // The callback writes to this local variable, so the function runs the loop until an answer
    // has come. It stays empty until then, which differs from a file without content.
    std::optional<std::string> answer;
    Subscription held;
    ClientFileLoader::load(held, path, revision,
                           [&](const LoadedFile& file) { answer = file.ok() ? file.text() : "failed"; });
    runUntil([&] { return answer.has_value(); });
    return answer.value_or("");
}

TEST(ClientFileLoader, FindsFilesInStoragesThenBelowTheRoot) {
    struct Archive : IFileStorage {
        std::optional<Value::Bytes> getFileOrNull(const std::string& path) const override {
            return path == "stored" ? std::optional(Value::Bytes{'s'}) : std::nullopt;
        }
    };
    const auto archive = std::make_shared<Archive>();
    ClientFileLoader::registerStorage(archive);
    EXPECT_EQ(load("stored", "1"), "s");

    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.path() / "packs");
    std::ofstream(folder.path() / "packs/a.txt") << "on disk";
    ResPackManager::initFromUrl(folder.path().string() + "/", {});
    EXPECT_EQ(load("packs/a.txt", "5"), "on disk");
    // A folder is not a file, and a path with ".." is refused even where it would lead to an
    // existing file.
    EXPECT_EQ(load("packs", "5"), "failed");
    EXPECT_EQ(load("packs/../packs/a.txt", "5"), "failed");

    WebServer server;
    // The answer repeats the query's "rev", which shows that the revision reaches the server.
    server.route("/client/packs/a.txt",
                 [](const auto& request, const auto& reply) { reply({"revision " + request.query.at("rev")}); });
    ResPackManager::initFromUrl(server.url("/client/"), {});
    EXPECT_EQ(load("packs/a.txt", "5"), "revision 5");
    EXPECT_EQ(load("packs/b.txt", "5"), "failed");
    // The storages are shared by the whole process, so later tests would still find "stored".
    ClientFileLoader::unRegisterStorage(archive);
}

TEST(ClientPath, NeverLeavesTheRoot) {
    // Only a segment of exactly two dots leads upwards, and a percent sign without two hexadecimal
    // digits is an ordinary character.
    for (const char* path : {"packs/ui1.png", "a..b/c.", "50%.txt", "...", "a/%20b"})
        EXPECT_TRUE(isClientPath(path)) << path;
    // Escapes count as what they stand for: %2e is a dot, %2F a slash, %5c a backslash, %3a a
    // colon. A backslash separates segments like a slash.
    for (const char* path : {"", "/etc/x", "\\x", "..", "a/../b", "a/..\\b", "a/%2e%2E/b", "%2Fetc", "a%5c..%5cb",
                             "http://x/y", "C:x", "file%3a/x", "a%00b"})
        EXPECT_FALSE(isClientPath(path)) << path;
}

} // namespace quintfell
