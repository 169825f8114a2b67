/*
 * Runs a session as a state machine over one socket at a time. A new session goes from CONNECT
 * through WAIT to CONNECTED, and after a loss through RECONNECT and WAITRECONNECT back to
 * CONNECTED. The codec and the session number outlast a socket, while the input and the receiver
 * are dropped with it. Methods that go on after a call that may destroy the session hold a Ref and
 * test it first.
 */
#include "network/wire_session.h"

#include "core/logger/logger.h"
#include "core/reports/error_handler.h"
#include "core/text/concat.h"

namespace quintfell {

namespace {

constexpr std::chrono::milliseconds CONNECT_TIMEOUT{3000};

} // namespace

WireSession::WireSession(IConnection& manager, const ServerIdentity& server, OpenSocket openSocket)
    : m_manager(manager), m_server(server), m_openSocket(std::move(openSocket)) {}

void WireSession::connect(const InetAddr& address) {
    if (m_state != State::UNKNOWN)
        return;
    m_addr = address;
    openConnection(State::CONNECT);
}

bool WireSession::established() const {
    return m_state == State::CONNECTED || m_state == State::RECONNECT || m_state == State::WAITRECONNECT;
}

// Before the handshake is accepted and after the session has ended, a message is dropped without
// notice.
void WireSession::send(const google::protobuf::Message& message) {
    if (m_state == State::CONNECTED)
        m_socket->send(m_codec->encode(message));
    else if (established())
        m_codec->push(message); // it is sent with all unconfirmed messages when the session has been resumed
}

bool WireSession::reconnect() {
    if (m_state != State::CONNECTED)
        return false;
    onClose("reconnect");
    return true;
}

void WireSession::openConnection(State newState) {
    m_state = newState;
    m_socket = m_openSocket();
    // Subscribed before connect(), so that no event of the new socket is missed.
    m_subscriptions = {m_socket->onConnected([this] { onConnect(); }),
                       m_socket->onData([this](std::span<const std::uint8_t> bytes) { onData(bytes); }),
                       m_socket->onClosed([this](const std::string& reason) { onClose(reason); })};
    m_socket->connect(m_addr.host, m_addr.port, CONNECT_TIMEOUT);
}

// A half-read frame is dropped too, because the next connection begins with a block and not with
// the rest of that frame.
void WireSession::releaseSocket() {
    m_socket.reset();
    m_receiver.reset();
    m_input = {};
}

void WireSession::onConnect() {
    Logger::trace("[WireSession][onConnect]");
    if (m_state == State::CONNECT) {
        m_state = State::WAIT;
        // The receiver keeps a reference to the codec, so the codec must be made first.
        m_codec.emplace(m_server);
        m_receiver.emplace(*m_codec);
        m_socket->send(m_codec->buildHandshakeRequest());
    } else {
        m_state = State::WAITRECONNECT;
        m_socket->send(m_codec->buildReconnectRequest(m_remoteSessionId));
    }
}

void WireSession::onData(std::span<const std::uint8_t> bytes) {
    m_input.append(bytes);
    const Ref<WireSession> self(this);
    m_manager.onData();
    if (!self)
        return;
    // The state is read only now, because the manager's call may have changed it.
    if (m_state == State::WAIT)
        receiveHandshake();
    else if (m_state == State::WAITRECONNECT)
        receiveReconnectReply();
    else
        receiveMessages();
}

// Opens another connection if this one had been established. If that attempt fails too, the session ends.
void WireSession::onClose(const std::string& event) {
    releaseSocket();
    if (m_state == State::CONNECTED) {
        Logger::trace(concat("[WireSession][onClose] initializing reconnect. ev: ", event));
        // This comes before onResuming(), so a message that the manager sends from there finds the
        // state RECONNECT and is queued.
        openConnection(State::RECONNECT);
        return m_manager.onResuming();
    }
    Logger::trace(concat("[WireSession][onClose] socket close, terminating. ev: ", event));
    stateError(event);
}

void WireSession::receiveHandshake() {
    const Ref<WireSession> self(this);
    const MessagePtr message = takeMessage();
    // Null from a working receiver means that the answer is incomplete. Null from a failed one
    // goes on to the error below.
    if (!self || (!message && m_receiver->isOK()))
        return;
    const auto answer = std::dynamic_pointer_cast<const MsgNetwork::SessionHandshakeOut>(message);
    if (!answer) {
        stateError("Invalid handshake");
        return;
    }
    m_remoteSessionId = answer->session_id();
    m_state = State::CONNECTED;
    Logger::info("[onData] Handshake accepted. -> Connected");
    m_manager.onSessionEstablished();
    // Messages may have arrived together with the answer, and no other event would announce them.
    if (self)
        receiveMessages();
}

void WireSession::receiveReconnectReply() {
    switch (readReconnectReply(*m_codec, m_input)) {
    case ReconnectReply::MORE:
        return;
    case ReconnectReply::OK:
        m_state = State::CONNECTED;
        m_receiver.emplace(*m_codec);
        // Sent before any received message is handled, because a handler may send new messages,
        // which have higher numbers.
        m_socket->send(m_codec->queued());
        return receiveMessages();
    case ReconnectReply::ERROR:
        Logger::trace("[WireSession][onData] reconnect failed");
        return onClose("requested socket close on reconnect error");
    }
}

MessagePtr WireSession::takeMessage() {
    try {
        return m_receiver->receive(m_input);
    } catch (const UnknownPacketClassError& error) {
        ErrorHandler::fatalError(error.what()); // this program is too old for the server
        return nullptr;
    }
}

void WireSession::receiveMessages() {
    const Ref<WireSession> self(this);
    // onMessage() may destroy the session or call reconnect(), which resets m_receiver. So both
    // conditions are tested before each message.
    while (self && m_state == State::CONNECTED) {
        const MessagePtr message = takeMessage();
        if (!message)
            break;
        m_manager.onMessage(message);
    }
    if (self && m_state == State::CONNECTED && !m_receiver->isOK())
        stateError("Invalid protocol");
}

// The end is final, because connect() accepts only the state UNKNOWN.
void WireSession::stateError(const std::string& details) {
    releaseSocket();
    m_state = State::DISCONNECTED;
    m_manager.onSessionError(details);
}

} // namespace quintfell
