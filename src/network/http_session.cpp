#include "network/http_session.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/base64.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "network/inet_addr.h"
#include "platform/net/http_client.h"

namespace quintfell {

namespace {

constexpr int MOST_FAILURES = 7;

// Returns an empty queue for a body that isn't valid Base64.
ByteQueue unpack(const Value::Bytes& body) {
    try {
        return ByteQueue(base64ToByteArray(textOf(body)));
    } catch (const DataError& error) {
        Logger::error(concat("[HttpSession][unpack] ", error.what()));
        return {};
    }
}

} // namespace

void HttpSession::connect(const InetAddr& address) {
    if (m_state != State::UNKNOWN)
        return;
    m_url = address.port > 0 ? concat("http://", address.host, ':', address.port, '/')
                             : concat("http://", address.host, '/');
    m_state = State::INITIAL_WAIT;
    request(m_codec.buildHandshakeRequest());
}

void HttpSession::send(const google::protobuf::Message& message) {
    if (!established())
        return;
    m_codec.push(message);
    if (m_state == State::INITED_WAIT)
        poll(); // otherwise a reply is arriving, and the poll that follows it carries the message
}

// Only a session to which the server gave the number 0 polls again. In any other session, a server that is still there
// would have answered the poll that is waiting.
bool HttpSession::reconnect() {
    if (m_remoteSessionId != 0)
        return false;
    poll();
    return true;
}

// Cancels the previous request. The server sends the messages of the lost reply again.
void HttpSession::request(const SessionCodec::Bytes& bytes) {
    const std::string body = byteArrayToBase64(bytes);
    m_request = HttpClient::instance().send(
        {.url = m_url,
         .method = "POST",
         .headers = {"Content-Type: application/octet-stream"},
         .body = {body.begin(), body.end()},
         .timeout = {}},
        [this](const HttpResponse& response) { onDone(response); },
        [this](std::int64_t, std::int64_t) {
            if (m_state == State::INITED_WAIT)
                m_state = State::INITED_LOADING;
            m_manager.onData(); // also during a long reply, which may take minutes on a slow line
        });
}

void HttpSession::poll() {
    m_state = State::INITED_WAIT;
    SessionCodec::Bytes bytes = m_codec.buildReconnectRequest(m_remoteSessionId.value());
    const SessionCodec::Bytes frames = m_codec.queued();
    bytes.insert(bytes.end(), frames.begin(), frames.end());
    request(bytes);
}

void HttpSession::onDone(const HttpResponse& response) {
    if (!response.ok())
        onFailure(response.status == 0 ? response.error : concat("The server answers with status ", response.status));
    else if (m_state == State::INITIAL_WAIT)
        onHandshakeReply(unpack(response.body));
    else
        onPollReply(unpack(response.body));
}

void HttpSession::onHandshakeReply(ByteQueue reply) {
    SessionReceiver receiver(m_codec);
    MessagePtr message;
    try {
        message = receiver.receive(reply);
    } catch (const UnknownPacketClassError&) {
        message = nullptr; // the codec has logged it
    }
    const auto answer = std::dynamic_pointer_cast<const MsgNetwork::SessionHandshakeOut>(message);
    if (!answer)
        return end("invalid stream");

    m_remoteSessionId = answer->session_id();
    m_state = State::INITED_LOADING;
    const Ref<HttpSession> self(this);
    m_manager.onSessionEstablished();
    if (self)
        processData(receiver, reply);
}

void HttpSession::onPollReply(ByteQueue reply) {
    if (readReconnectReply(m_codec, reply) != ReconnectReply::OK)
        return onFailure("The server doesn't take the session up again");
    m_failures = 0;
    SessionReceiver receiver(m_codec);
    processData(receiver, reply);
}

void HttpSession::processData(SessionReceiver& receiver, ByteQueue& frames) {
    m_state = State::INITED_LOADING;
    const Ref<HttpSession> self(this);
    try {
        while (const MessagePtr message = receiver.receive(frames)) {
            m_manager.onMessage(message);
            if (!self)
                return;
        }
    } catch (const UnknownPacketClassError&) {
        return poll(); // the server sends the rest of the reply again
    }
    if (receiver.isOK())
        poll();
    else
        end("Protocol error");
}

void HttpSession::onFailure(const std::string& event) {
    if (m_state == State::INITIAL_WAIT || ++m_failures > MOST_FAILURES)
        end(event);
    else
        poll();
}

void HttpSession::end(const std::string& details) {
    m_request.end();
    m_state = State::DISCONNECTED;
    m_manager.onSessionError(details);
}

} // namespace quintfell
