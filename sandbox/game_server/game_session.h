#pragma once

#include "network/session_receiver.h"
#include "platform/net/socket.h"

#include <array>

namespace quintfell {

// The server's end of one client's session. The client uses a TCP connection or web requests, and comes back over a new
// connection when the last one was lost.
class GameSession {
public:
    using Bytes = SessionCodec::Bytes;
    using OnMessage = std::function<void(GameSession&, const MessagePtr&)>;
    using Answer = std::function<void(const Bytes&)>;

    // Opens a session with the client's handshake request. Throws DataError if that is invalid.
    GameSession(std::uint64_t id, const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest,
                OnMessage onMessage);

    std::uint64_t id() const { return m_id; }

    void send(const google::protobuf::Message& message);

    // Resumes the session with the client's reconnect request. Returns false if that is invalid.
    bool resume(std::span<std::uint8_t> reconnectRequest);

    // Uses this connection from now on. The input holds the bytes that have already arrived over it.
    void speakOver(std::unique_ptr<Socket> socket, ByteQueue input);

    // Reads the frames of a web request. The answer is called when there is something to send, or after a while.
    void speakThrough(Answer answer, ByteQueue frames);

    // Breaks the TCP connection, as if by accident. The client may come back.
    void cutLine() { m_socket.reset(); }

    // Ends the session for good. The client can't resume it.
    void end();
    bool isOver() const { return m_isOver; }

private:
    // Returns the bytes to send first over a new connection, or as the answer to a web request.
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

    Answer m_answer; // answers the web request that waits
    Subscription m_patience;
};

} // namespace quintfell
