#pragma once

#include "network/session_receiver.h"
#include "platform/net/socket.h"

#include <array>

namespace quintfell {

// The server's end of one client's session. The client reaches it over a TCP connection or with web requests, and over
// a new one whenever the last was lost.
class GameSession {
public:
    using Bytes = SessionCodec::Bytes;
    using OnMessage = std::function<void(GameSession&, const MessagePtr&)>;
    using Answer = std::function<void(const Bytes&)>;

    // The client's first bytes make it. Throws DataError.
    GameSession(std::uint64_t id, const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest,
                OnMessage onMessage);

    std::uint64_t id() const { return m_id; }

    void send(const google::protobuf::Message& message);

    // The client came back with these first bytes. Answers whether they are right.
    bool resume(std::span<std::uint8_t> reconnectRequest);

    // It is reached over this connection from now on. Some bytes may have come already.
    void speakOver(std::unique_ptr<Socket> socket, ByteQueue input);

    // It sent a web request, whose answer waits until there is something to say.
    void speakThrough(Answer answer, ByteQueue frames);

    // The TCP connection breaks, as if by accident. The client may come back.
    void cutLine() { m_socket.reset(); }

    // There is no way back from that.
    void end();
    bool isOver() const { return m_isOver; }

private:
    // What a connection begins with and an answer consists of.
    Bytes greeting();
    void receive(SessionReceiver& receiver, ByteQueue& input);
    void answerNow();

    std::uint64_t m_id;
    SessionCodec m_codec;
    OnMessage m_onMessage;
    bool m_isResumed = false;
    bool m_isOver = false;

    std::unique_ptr<Socket> m_socket;
    ByteQueue m_input;
    std::optional<SessionReceiver> m_receiver;
    std::array<Subscription, 2> m_subscriptions;

    Answer m_answer; // of the web request that waits
    Subscription m_patience;
};

} // namespace quintfell
