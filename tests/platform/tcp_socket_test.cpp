/*
 * Drives TcpSocket over real loopback connections, with the test holding both ends. A plain asio
 * acceptor takes the incoming connection, accept() wraps it as the server's socket, and a Listener
 * gathers what each socket reports. The tests start something, let the device loop run until the
 * gathered reports show the result or a short time is over, and only then check. Acceptor and
 * sockets share that one loop.
 */
#include "platform/loop/device_loop.h"
#include "platform/net/tcp_socket.h"
#include "tests/support/run_until.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <gmock/gmock.h>

namespace quintfell {

using namespace std::chrono_literals;
using asio::ip::tcp;

namespace {

using Bytes = std::vector<std::uint8_t>;

// Records the callbacks of a socket.
struct Listener {
    // The callbacks hold this, so a Listener has to stay where it was made and must not be copied
    // or moved.
    explicit Listener(Socket& socket)
        : subscriptions{socket.onConnected([this] { ++connected; }),
                        socket.onData([this](auto bytes) { data.insert(data.end(), bytes.begin(), bytes.end()); }),
                        socket.onClosed([this](const std::string& why) { reasons.push_back(why); })} {}

    int connected = 0;
    Bytes data;
    std::vector<std::string> reasons;
    std::array<Subscription, 3> subscriptions;
};

class TcpSocketTest : public testing::Test {
protected:
    std::int32_t port() const { return m_acceptor.local_endpoint().port(); }
    // Accepting blocks until a connection is in the queue, so the client has to be connected
    // first. Releasing takes the descriptor away from the asio socket, which would otherwise close
    // it at the end of the line.
    std::unique_ptr<TcpSocket> accept() { return std::make_unique<TcpSocket>(m_acceptor.accept().release()); }

    // Port 0 lets the system choose a free port, which is why port() has to ask the acceptor for
    // it.
    tcp::acceptor m_acceptor{DeviceLoop::instance().context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
};

} // namespace

TEST_F(TcpSocketTest, CarriesBytesBothWaysAndTellsWhenThePeerCloses) {
    TcpSocket client;
    Listener clientHears(client);
    client.connect("localhost", port(), 3000ms);
    runUntil([&] { return clientHears.connected == 1; });
    // Stops here because accept() would block for good without a connection.
    ASSERT_EQ(clientHears.connected, 1) << "there is nobody to wait for";
    std::unique_ptr<TcpSocket> server = accept();
    Listener serverHears(*server);

    // These are 3,145,728 bytes, too much for one write to take at once as a rule. The two bytes
    // sent next have to queue behind them, so the last byte received must be 2.
    const Bytes much(3 << 20, 7);
    client.send(much);
    client.send(Bytes{1, 2});
    server->send(Bytes{3});
    runUntil([&] { return serverHears.data.size() == much.size() + 2 && !clientHears.data.empty(); });
    EXPECT_EQ(serverHears.data.back(), 2);

    server->send(Bytes{4, 5});
    // The socket goes away directly after its last send. The bytes 4 and 5 must still arrive
    // before the client is told of the closing.
    server.reset();
    runUntil([&] { return !clientHears.reasons.empty(); });
    EXPECT_EQ(clientHears.data, (Bytes{3, 4, 5}));
    // Sending on a closed socket must not bring a second report of the closing.
    client.send(Bytes{6});
    DeviceLoop::instance().run(5ms);
    EXPECT_EQ(clientHears.reasons.size(), 1);
}

TEST_F(TcpSocketTest, SaysWhyNoConnectionCameAbout) {
    // The acceptor's queue has room for one connection, and nothing is accepted. Further connections have to wait.
    m_acceptor.listen(0);
    TcpSocket fillsQueue;
    const Listener hasFilledIt(fillsQueue);
    fillsQueue.connect("127.0.0.1", port(), 250ms);
    runUntil([&] { return hasFilledIt.connected == 1; });

    // In turn: a port where normally nobody listens, the full queue, a negative port, and one that
    // is too large. If the last were cut to 16 bits it would wrap round to the acceptor's own
    // port, as 65536 + 40000 becomes 40000.
    const std::pair<std::string, std::int32_t> addresses[] = {
        {"127.0.0.1", 1},
        {"127.0.0.1", port()},
        {"127.0.0.1", -5},
        {"127.0.0.1", 65536 + port()},

    };
    for (const auto& [host, port] : addresses) {
        TcpSocket socket;
        Listener hears(socket);
        socket.connect(host, port, 60ms);
        // Even a port that can't exist is not reported from within connect(), but later from the
        // loop.
        EXPECT_TRUE(hears.reasons.empty());
        runUntil([&] { return !hears.reasons.empty(); });
        EXPECT_NE(hears.reasons[0], "");
        // This outlasts the limit of 60 ms, so a timer left over from an early failure would show
        // up as a second reason.
        DeviceLoop::instance().run(70ms);
        EXPECT_EQ(hears.reasons.size(), 1);
        EXPECT_EQ(hears.connected, 0);
    }
    // The four runs of 70 ms alone make 280 ms, more than the 250 ms that this socket had for
    // connecting.
    EXPECT_THAT(hasFilledIt.reasons, testing::IsEmpty()) << "its time for connecting is long over";
}

TEST_F(TcpSocketTest, MayBeDestroyedByItsOwnCallbacks) {
    // The number says which callback destroys the client: 0 when it connects, 1 on data, 2 on
    // closing.
    for (int destroyer = 0; destroyer < 3; ++destroyer) {
        auto client = std::make_unique<TcpSocket>();
        const auto destroyIf = [&](int place) {
            if (place == destroyer)
                client.reset();
        };
        const Subscription subscriptions[] = {client->onConnected([&] { destroyIf(0); }),
                                              client->onData([&](auto) { destroyIf(1); }),
                                              client->onClosed([&](const auto&) { destroyIf(2); })};
        bool connected = false;
        const Subscription watched = client->onConnected([&] { connected = true; });
        client->connect("127.0.0.1", port(), 3000ms);
        // With destroyer 0 the client may be gone before the second callback has its turn, so
        // either outcome ends the wait.
        runUntil([&] { return connected || !client; });
        std::unique_ptr<TcpSocket> server = accept();
        server->send(Bytes{1});
        DeviceLoop::instance().run(5ms);
        server.reset();
        runUntil([&] { return !client; });
        // A subscription that outlives its socket must notice that and turn false.
        EXPECT_FALSE(subscriptions[0]);
    }
}

} // namespace quintfell
