#include "sandbox/game_server/game_session.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/loop/device_loop.h"

#include <utility>

namespace quintfell {

namespace {

constexpr std::chrono::seconds PATIENCE{10}; // for a web request's answer; clients give up much later

} // namespace

GameSession::GameSession(std::uint64_t id, const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest,
                         OnMessage onMessage)
    : m_id(id), m_codec(server, handshakeRequest), m_onMessage(std::move(onMessage)) {
    MsgNetwork::SessionHandshakeOut welcome;
    welcome.set_result(0);
    welcome.set_session_id(id);
    m_codec.push(welcome);
}

void GameSession::send(const google::protobuf::Message& message) {
    if (m_socket) {
        m_socket->send(m_codec.encode(message));
        return;
    }
    m_codec.push(message);
    answerNow();
}

bool GameSession::resume(std::span<std::uint8_t> reconnectRequest) {
    m_isResumed = m_codec.resync(reconnectRequest);
    return m_isResumed;
}

void GameSession::speakOver(std::unique_ptr<Socket> socket, ByteQueue input) {
    m_socket = std::move(socket);
    m_input = std::move(input);
    m_receiver.emplace(m_codec);
    m_subscriptions = {m_socket->onData([this](std::span<const std::uint8_t> bytes) {
                           m_input.append(bytes);
                           receive(*m_receiver, m_input);
                       }),
                       m_socket->onClosed([this](const std::string&) { m_socket.reset(); })};
    m_socket->send(greeting());
    receive(*m_receiver, m_input);
}

void GameSession::speakThrough(Answer answer, ByteQueue frames) {
    if (m_answer)
        std::exchange(m_answer, nullptr)({}); // the client has replaced that request by this one
    SessionReceiver receiver(m_codec);
    receive(receiver, frames);
    m_answer = std::move(answer);
    if (m_isOver || !m_codec.isAllConfirmed())
        answerNow();
    else
        m_patience = DeviceLoop::instance().callAfter(PATIENCE, [this] { answerNow(); });
}

GameSession::Bytes GameSession::greeting() {
    Bytes bytes = m_isResumed ? m_codec.buildReconnectRequest(m_id) : Bytes();
    const Bytes frames = m_codec.queued();
    bytes.insert(bytes.end(), frames.begin(), frames.end());
    return bytes;
}

void GameSession::receive(SessionReceiver& receiver, ByteQueue& input) {
    try {
        while (const MessagePtr message = receiver.receive(input))
            m_onMessage(*this, message);
    } catch (const UnknownPacketClassError&) {
        // The codec has logged it, and the receiver is no longer OK.
    }
    if (receiver.isOK())
        return;
    Logger::error(concat("[GameSession][receive] session ", m_id, " is over"));
    end();
}

void GameSession::end() {
    m_isOver = true;
    cutLine();
    answerNow();
}

void GameSession::answerNow() {
    if (m_answer)
        std::exchange(m_answer, nullptr)(greeting());
}

} // namespace quintfell
