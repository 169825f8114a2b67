#include "core/reports/error_handler.h"
#include "network/connection.h"
#include "protocol/MsgClient.pb.h"
#include "sandbox/game_server/server_host.h"
#include "tests/support/log.h"
#include "tests/support/run_until.h"
#include "tests/support/server_identity.h"

#include <gmock/gmock.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>

namespace quintfell {

namespace {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

constexpr std::int32_t CLOSED_PORT = 1;
constexpr int BY_HTTP = 4;

// Has a server on the loopback address. Each test makes the game's connection to it. The game sends and receives only
// by events.
class ConnectionTest : public testing::Test {
protected:
    using Status = EvConnectionStatus::Status;

    // Answers a ping with a pong, and any other message with otherAnswer.
    void serve(GameSession& session, const MessagePtr& message) {
        if (const auto* ping = dynamic_cast<const MsgNetwork::PeerPing*>(message.get())) {
            heardByServer.push_back(ping->idx());
            MsgNetwork::PeerPong pong;
            pong.set_idx(ping->idx());
            session.send(pong);
        } else {
            session.send(*otherAnswer);
        }
    }

    ConnectionSettings settings() const {
        return {.server = clientSide(),
                .defaultPort = CLOSED_PORT,
                .fallbackPort = CLOSED_PORT,
                .httpPort = m_host.httpPort()};
    }

    static void post(auto event) { postEvent<decltype(event)>(std::move(event)); }

    void connect(std::int32_t port, int depth) { post(EvConnectionRequested({"127.0.0.1", port}, depth)); }

    void say(std::uint64_t idx) {
        MsgNetwork::PeerPing ping;
        ping.set_idx(idx);
        post(EvSendNetworkMessage(ping));
    }

    static void playUntil(const std::function<bool()>& happened) {
        runUntil([&] {
            EventsQueue::instance().processAll();
            return happened();
        });
    }

    std::vector<std::pair<Status, std::string>> statuses;
    std::vector<std::string> effectiveAddresses;
    std::vector<std::uint64_t> heardByServer;
    std::vector<std::uint64_t> heardByClient;
    std::vector<MessagePtr> messages;
    std::function<void(const EvConnectionStatus&)> onStatus = [](const auto&) {};

    const google::protobuf::Message* otherAnswer = nullptr;
    ServerHost m_host{serverSide(), std::bind_front(&ConnectionTest::serve, this)};

private:
    Subscription m_statusHeard =
        EventsQueue::instance().subscribe<EvConnectionStatus>([this](const EvConnectionStatus& event) {
            statuses.emplace_back(event.status, event.message);
            effectiveAddresses.push_back(event.effectiveAddr.toString());
            onStatus(event);
        });
    Subscription m_messageHeard =
        EventsQueue::instance().subscribe<EvNetworkMessage>([this](const EvNetworkMessage& event) {
            if (const auto* pong = dynamic_cast<const MsgNetwork::PeerPong*>(event.message.get()))
                heardByClient.push_back(pong->idx());
            else
                messages.push_back(event.message);
        });
};

} // namespace

TEST_F(ConnectionTest, TriesEveryWayToTheServerAndLogsInByTheLast) {
    Connection connection(settings());
    onStatus = [&](const EvConnectionStatus& event) {
        const int next = Connection::nextFallbackDepth(event.fallbackDepth);
        if (event.status == Status::ERROR && Connection::isFallbackAvailable(next))
            post(EvConnectionRequested(event.originalAddr, next));
    };
    connect(2, 0);
    playUntil([&] { return statuses.size() == 5; });
    EXPECT_THAT(effectiveAddresses, ElementsAre("127.0.0.1:2", "127.0.0.1:2", "127.0.0.1:1", "127.0.0.1:1",
                                                concat("127.0.0.1:", m_host.httpPort())));
    EXPECT_THAT(statuses.back(), Pair(Status::ESTABLISHED, ""));
    EXPECT_FALSE(Connection::isFallbackAvailable(5));

    MsgClient::LoginReply welcome;
    welcome.set_id(7);
    otherAnswer = &welcome;
    MsgClient::LoginByToken login;
    login.set_token("a token");
    post(EvSendNetworkMessage(login));
    playUntil([&] { return !messages.empty(); });
    EXPECT_EQ(dynamic_cast<const MsgClient::LoginReply&>(*messages[0]).id(), 7);
}

TEST_F(ConnectionTest, LosesAndDoublesNothingOnRealLines) {
    constexpr std::uint64_t LAST = 10;
    for (const int depth : {0, BY_HTTP}) {
        Connection connection(settings());
        m_host.trouble.bytesUntilCut.reset();
        statuses.clear();
        connect(m_host.port(), depth);
        playUntil([&] { return !statuses.empty(); });
        ASSERT_EQ(statuses[0].first, Status::ESTABLISHED);
        for (std::size_t cut = 0; cut < 4000; cut += 170) {
            heardByServer.clear();
            heardByClient.clear();
            m_host.trouble.bytesUntilCut = cut;
            for (std::uint64_t idx = 1; idx <= LAST; ++idx) {
                say(idx);
                playUntil([&] { return heardByClient.size() + 2 >= idx || statuses.size() > 1; });
            }
            playUntil([&] { return heardByClient.size() >= LAST || statuses.size() > 1; });
            ASSERT_EQ(statuses.size(), 1) << "the session has ended, way " << depth << ", cut " << cut;
            ASSERT_THAT(heardByServer, ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10)) << depth << ' ' << cut;
            ASSERT_THAT(heardByClient, ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10)) << depth << ' ' << cut;
        }
    }
}

TEST_F(ConnectionTest, AServerThatFallsSilentIsGivenUpInTime) {
    ConnectionSettings impatient = settings();
    impatient.echoTimeout = 50ms;
    impatient.keepAliveTimeout = 1000ms; // a busy machine may pause for longer than echoTimeout
    const std::pair<Status, std::string> timeout{Status::ERROR, "[Connection][Keep alive timeout]"};
    for (const int depth : {0, BY_HTTP}) {
        Connection connection(impatient);

        m_host.trouble.isSilent = true;
        statuses.clear();
        connect(m_host.port(), depth);
        playUntil([&] { return !statuses.empty(); });
        EXPECT_THAT(statuses, ElementsAre(timeout)) << "from the beginning, way " << depth;

        m_host.trouble.isSilent = false;
        statuses.clear();
        heardByServer.clear();
        connect(m_host.port(), depth);
        playUntil([&] { return heardByServer.size() == 5; }); // pings keep the connection alive
        m_host.trouble.isSilent = true;
        playUntil([&] { return statuses.size() == 2; });
        EXPECT_THAT(statuses, ElementsAre(Pair(Status::ESTABLISHED, ""), timeout)) << "later, way " << depth;
    }
}

// The time for reconnecting begins when the connection is lost. Earlier time doesn't count, nor do earlier silences
// that were overcome.
TEST_F(ConnectionTest, ALineThatIsLostLateHasAllItsTimeToComeBack) {
    ConnectionSettings impatient = settings();
    impatient.keepAliveTimeout = 600ms;
    Connection connection(impatient);
    connect(m_host.port(), 0);
    playUntil([&] { return !statuses.empty(); });
    for (std::uint64_t idx = 1; idx <= 3; ++idx) {
        m_host.trouble.isSilent = true;
        say(idx);
        EventsQueue::instance().processAll();
        DeviceLoop::instance().run(50ms);
        m_host.trouble.isSilent = false;
        playUntil([&] { return heardByClient.size() == idx || statuses.size() > 1; });
    }
    ASSERT_EQ(statuses.size(), 1);
    DeviceLoop::instance().run(50ms);

    m_host.trouble.isSilent = true;
    m_host.trouble.bytesUntilCut = 0;
    const auto lost = std::chrono::steady_clock::now();
    say(1);
    playUntil([&] { return statuses.size() == 2; });
    EXPECT_GE(std::chrono::steady_clock::now() - lost, 600ms);
}

TEST_F(ConnectionTest, ClosesOnRequestAndSaysSoOnce) {
    Log log;
    Connection connection(settings());
    say(1);
    EventsQueue::instance().processAll();
    EXPECT_THAT(log.take(), Contains("E [Connection][send][session is not established]"));

    connect(m_host.port(), 0);
    playUntil([&] { return statuses.size() == 1; });
    connect(m_host.port(), 1);
    playUntil([&] { return statuses.size() == 3; });
    post(EvDisconnectRequested());
    post(EvDisconnectRequested());
    EventsQueue::instance().processAll();
    connection.stop();
    EventsQueue::instance().processAll();
    EXPECT_THAT(statuses,
                ElementsAre(Pair(Status::ESTABLISHED, ""),
                            Pair(Status::CLOSED, "[Connection][connect][Close old connection]"),
                            Pair(Status::ESTABLISHED, ""),
                            Pair(Status::CLOSED, "com.brasswick.quintfell.network.events::EvDisconnectRequested")));
}

TEST_F(ConnectionTest, SpoiltAnswersEndItOnEveryWay) {
    for (const int depth : {0, BY_HTTP}) {
        Connection connection(settings());
        statuses.clear();
        m_host.trouble.bytesUntilGarbage.reset();
        connect(m_host.port(), depth);
        playUntil([&] { return !statuses.empty(); });
        Log log;
        m_host.trouble.bytesUntilGarbage = 100;
        say(1);
        playUntil([&] { return statuses.size() == 2; });
        EXPECT_EQ(statuses[1].first, Status::ERROR);
        EXPECT_THAT(log.take(), Contains(HasSubstr("E ")));
    }
}

TEST_F(ConnectionTest, ARefusedSessionEnds) {
    for (const int depth : {0, BY_HTTP}) {
        Connection connection(settings());
        statuses.clear();
        m_host.server.refuses = false;
        connect(m_host.port(), depth);
        playUntil([&] { return !statuses.empty(); });
        m_host.server.refuses = true;
        post(EvReconnectRequested());
        say(1); // over HTTP, only this message leads to a new request
        playUntil([&] { return statuses.size() == 2; });
        EXPECT_EQ(statuses[1].first, Status::ERROR);
    }
}

// A server that is newer than the client may send kinds of messages that the client doesn't know.
TEST_F(ConnectionTest, AMessageOfAnUnknownKindEndsAWireSessionAndIsPassedOverOnHttp) {
    google::protobuf::FileDescriptorProto newerFile;
    newerFile.set_name("newer.proto");
    newerFile.set_package("com.brasswick.core.protocol.MsgNewer");
    newerFile.add_message_type()->set_name("News");
    google::protobuf::DescriptorPool newerServer;
    google::protobuf::DynamicMessageFactory factory;
    const google::protobuf::Message& news = *factory.GetPrototype(newerServer.BuildFile(newerFile)->message_type(0));
    otherAnswer = &news;

    std::vector<std::string> reports;
    ErrorHandler::setupErrorHandler([&](const ErrorHandler::Report& report) { reports.push_back(report.text); });
    for (const int depth : {0, BY_HTTP}) {
        Connection connection(settings());
        statuses.clear();
        connect(m_host.port(), depth);
        playUntil([&] { return !statuses.empty(); });
        post(EvSendNetworkMessage(MsgClient::RequestUserInfo()));
        say(1);
        playUntil([&] { return statuses.size() == 2 || !heardByClient.empty(); });
        EXPECT_EQ(statuses.size(), depth == BY_HTTP ? 1 : 2);
    }
    ErrorHandler::setupErrorHandler(nullptr);
    EXPECT_THAT(reports, ElementsAre(HasSubstr("UnknownPacketClassError:com.brasswick.core.protocol.MsgNewer::News")));
}

} // namespace quintfell
