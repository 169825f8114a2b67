#include "core/text/concat.h"
#include "platform/loop/worker.h"
#include "platform/services/expansion_downloader.h"
#include "tests/support/run_until.h"
#include "tests/support/temporary_folder.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

#include <fstream>

namespace quintfell {

TEST(ExpansionDownloader, LoadsNothingThatTheDiskHasNoRoomForAndRemovesOnlyAbandonedParts) {
    using asio::ip::tcp;
    tcp::acceptor acceptor(DeviceLoop::instance().context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0));
    tcp::socket peer(DeviceLoop::instance().context());
    std::string_view answer = "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n";
    const auto accept = [&] {
        acceptor.async_accept(peer, [&](const asio::error_code&) { asio::write(peer, asio::buffer(answer)); });
    };
    const TemporaryFolder folder;
    ExpansionDownloader running(folder.path());
    running.setSource(concat("http://127.0.0.1:", acceptor.local_endpoint().port(), "/"));
    running.require(1, 0);
    std::int64_t awaited = 0;
    ExpansionDownloader::State state{};
    const Subscription progress = running.onProgress([&](auto, std::int64_t total) { awaited = total; });
    const Subscription status = running.onStatus([&](auto told, auto) { state = told; });
    const std::filesystem::path archives = running.file().parent_path();
    std::filesystem::create_directories(archives);
    std::ofstream(archives / "main.0000000.of an older game.obb") << "PK";
    accept();
    running.download();
    runUntil([&] { return awaited == 9; });

    const auto countFiles = [&] { return std::distance(std::filesystem::directory_iterator(archives), {}); };
    std::ofstream(archives / "main.of a killed game.part") << "PK";
    EXPECT_EQ(countFiles(), 2);
    const ExpansionDownloader second(folder.path());
    EXPECT_EQ(countFiles(), 1);

    answer = "HTTP/1.1 200 OK\r\nContent-Length: 1000000000000000\r\n\r\n";
    peer.close();
    runUntil([&] { return state == ExpansionDownloader::State::FAILED; });
    accept();
    running.download();
    runUntil([&] { return state == ExpansionDownloader::State::FAILED_STORAGE; });
    EXPECT_EQ(awaited, 9);
    Worker::instance().catchUp(); // the end of the broken download is still being written
    EXPECT_EQ(countFiles(), 0);
}

} // namespace quintfell
