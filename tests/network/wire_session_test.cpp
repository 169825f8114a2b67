/*
 * Runs a WireSession against the sandbox's GameServer over sockets in memory, and cuts or spoils
 * the line at one byte after another. A Conversation holds its whole talk in its constructor, so a
 * test gets it finished and looks at what each side heard. Its Trouble counts down as bytes pass,
 * which also tells a test how long an undisturbed talk is. The last test does without Conversation
 * and ends the session from within the error handler.
 */
#include "core/reports/error_handler.h"
#include "network/wire_session.h"
#include "sandbox/game_server/game_server.h"
#include "sandbox/game_server/trouble.h"
#include "tests/support/log.h"
#include "tests/support/memory_socket.h"
#include "tests/support/run_until.h"
#include "tests/support/server_identity.h"

#include <gmock/gmock.h>
#include <google/protobuf/empty.pb.h>

#include <numeric>

namespace quintfell {

namespace {

std::vector<std::uint64_t> numbersTo(std::uint64_t last) {
    std::vector<std::uint64_t> numbers(last);
    std::iota(numbers.begin(), numbers.end(), 1);
    return numbers;
}

// Has both ends of a session in memory, and a line between them that can fail. The client sends the numbers up to 6,
// three of them at once. The server answers each with two numbers of its own, up to 12. Whatever happens to the line,
// both must receive every number once and in order.
class Conversation final : public IConnection {
public:
    // The talk may only begin in the body, when all members exist, because connecting leads to
    // openSocket(), which needs m_server. An error ends the wait as well as success does.
    explicit Conversation(const Trouble& trouble = {}, std::size_t pieceSize = 1000)
        : m_trouble(trouble),
          m_pieceSize(pieceSize),
          m_server(serverSide(),
                   [this](GameSession& session, const MessagePtr& message) {
                       heardByServer.push_back(dynamic_cast<const MsgNetwork::PeerPing&>(*message).idx());
                       for (int i = 0; i < 2; ++i) {
                           MsgNetwork::PeerPong pong;
                           // Pongs are numbered in the order of sending, so a lost, doubled or
                           // swapped one shows in the list of the client.
                           pong.set_idx(++m_saidByServer);
                           session.send(pong);
                       }
                   }),
          m_client(*this, clientSide(), [this] { return openSocket(); }) {
        m_client.connect({"memory", 1});
        runUntil([this] { return !error.empty() || isComplete(); });
    }

    bool isComplete() const { return heardByServer == numbersTo(6) && heardByClient == numbersTo(12); }

    void onData() override {}
    void onSessionEstablished() override {
        isEstablished = true;
        for (int i = 0; i < 3; ++i)
            sayAsClient();
    }
    void onResuming() override {}
    // The first three pongs each bring out one more ping, which makes six. The pongs after them
    // are only noted.
    void onMessage(const MessagePtr& message) override {
        heardByClient.push_back(dynamic_cast<const MsgNetwork::PeerPong&>(*message).idx());
        if (m_saidByClient < 6)
            sayAsClient();
    }
    void onSessionError(const std::string& details) override { error = details; }

    bool isEstablished = false;
    int connections = 0;
    std::vector<std::uint64_t> heardByServer;
    std::vector<std::uint64_t> heardByClient;
    std::string error;

    Trouble& trouble() { return m_trouble; }
    WireSession& client() { return m_client; }
    GameServer& server() { return m_server; }

private:
    // Called for each connection, also when the session resumes. Only the server's end is wrapped,
    // and each wrapper gets the same m_trouble.
    std::unique_ptr<Socket> openSocket() {
        ++connections;
        auto [client, server] = MemorySocket::makePair(m_pieceSize);
        m_server.accept(std::make_unique<TroubledSocket>(std::move(server), m_trouble));
        // A structured binding isn't moved implicitly, and a unique_ptr can't be copied.
        return std::move(client);
    }

    void sayAsClient() {
        MsgNetwork::PeerPing ping;
        ping.set_idx(++m_saidByClient);
        m_client.send(ping);
    }

    // The order of these members matters: the client comes last, so it is destroyed first, while
    // the server and the counters it reaches through the callbacks still exist.
    Trouble m_trouble;
    std::size_t m_pieceSize;
    std::uint64_t m_saidByClient = 0;
    std::uint64_t m_saidByServer = 0;
    GameServer m_server;
    WireSession m_client;
};

} // namespace

TEST(WireSession, LosesAndDoublesNothingWhereverTheLineIsCut) {
    const std::size_t plenty = 1 << 20;
    // A limit that is never reached, to measure the talk: what is missing from it afterwards is
    // the number of bytes that passed.
    Conversation whole({.bytesUntilCut = plenty});
    ASSERT_TRUE(whole.isComplete());
    const std::size_t length = plenty - whole.trouble().bytesUntilCut.value();

    int resumed = 0;
    for (std::size_t cut = 0; cut < length; ++cut) {
        const Conversation conversation({.bytesUntilCut = cut});
        if (!conversation.isEstablished)
            continue; // the line was cut before there was a session to resume
        ASSERT_TRUE(conversation.isComplete()) << "cut after byte " << cut << ", " << conversation.error;
        // One connection is cut and a second one carries the talk to its end.
        EXPECT_EQ(conversation.connections, 2);
        ++resumed;
    }
    // Without this, the test would also pass if nearly every round were skipped above.
    EXPECT_GT(resumed, 500);
}

TEST(WireSession, SpoiltBytesAreLoggedAndEndIt) {
    const std::size_t plenty = 1 << 20;
    Conversation whole({.bytesUntilGarbage = plenty});
    const std::size_t length = plenty - whole.trouble().bytesUntilGarbage.value();

    Log log;
    // Even the highest value leaves one byte of the talk to be spoilt, so no round may come to its
    // end.
    for (std::size_t sound = 0; sound < length; ++sound) {
        const Conversation conversation({.bytesUntilGarbage = sound});
        ASSERT_FALSE(conversation.isComplete()) << sound;
        EXPECT_NE(conversation.error, "");
        EXPECT_THAT(log.take(), testing::Contains(testing::StartsWith("E "))) << sound;
    }
}

TEST(WireSession, BytesMayComeOneByOne) {
    // Even the 15 bytes of a frame's header arrive in pieces here.
    EXPECT_TRUE(Conversation({}, 1).isComplete());
}

TEST(WireSession, ResumesWhenAskedAndThenSaysWhatHadToWait) {
    Conversation conversation;
    ASSERT_TRUE(conversation.client().reconnect());
    // A second request is turned down while the first is under way, and the session still counts
    // as established.
    EXPECT_FALSE(conversation.client().reconnect());
    EXPECT_TRUE(conversation.client().established());
    // These are sent while there is no line, so they have to wait for the resumption. Eight pings
    // in all make 16 pongs.
    for (int idx : {7, 8}) {
        MsgNetwork::PeerPing ping;
        ping.set_idx(idx);
        conversation.client().send(ping);
    }
    runUntil([&] { return conversation.heardByClient.size() == 16; });
    EXPECT_EQ(conversation.heardByServer, numbersTo(8));
    EXPECT_EQ(conversation.heardByClient, numbersTo(16));

    // Now the resumption fails, which must be reported as an error and end the session.
    conversation.server().refuses = true;
    conversation.client().reconnect();
    runUntil([&] { return !conversation.error.empty(); });
    EXPECT_FALSE(conversation.client().established());
}

// The handler destroys the session while that session is still dealing with the frame. It must not
// touch itself afterwards, nor report an error to its connection.
TEST(WireSession, TheErrorHandlerMayEndItWhenTheFirstFrameIsOfAnUnknownKind) {
    struct Deaf final : IConnection {
        void onData() override {}
        void onSessionEstablished() override {}
        void onResuming() override {}
        void onMessage(const MessagePtr&) override {}
        void onSessionError(const std::string&) override { ADD_FAILURE() << "it has ended"; }
    } connection;
    auto ends = MemorySocket::makePair(1000);
    // Answers the handshake at once with a valid frame, whose class is not one of the game's
    // messages. The handshake has 256 bytes and so fits into one piece of 1000.
    const Subscription answering = ends.second->onData([&](std::span<const std::uint8_t> handshake) {
        ends.second->send(SessionCodec(serverSide(), handshake).encode(google::protobuf::Empty()));
    });
    // The socket is moved out, so this can serve one connection only.
    auto session = std::make_unique<WireSession>(connection, clientSide(), [&] { return std::move(ends.first); });
    ErrorHandler::setupErrorHandler([&](const ErrorHandler::Report&) { session.reset(); });
    session->connect({"memory", 1});
    runUntil([&] { return !session; });
    // The handler refers to the local session and must be gone before the test returns.
    ErrorHandler::setupErrorHandler(nullptr);
}

} // namespace quintfell
