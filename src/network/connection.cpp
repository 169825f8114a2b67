#include "network/connection.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "network/http_session.h"
#include "network/wire_session.h"
#include "platform/loop/device_loop.h"
#include "platform/net/tcp_socket.h"
#include "protocol/message_coding.h"

namespace quintfell {

Connection::Connection(ConnectionSettings settings)
    : m_settings(std::move(settings)),
      m_requests{EventsQueue::instance().subscribe<EvConnectionRequested>(
                     [this](const EvConnectionRequested& event) { connect(event.inetAddr, event.fallbackDepth); }),
                 EventsQueue::instance().subscribe<EvSendNetworkMessage>(
                     [this](const EvSendNetworkMessage& event) { send(*event.message); }),
                 EventsQueue::instance().subscribe<EvReconnectRequested>([this](const EvReconnectRequested&) {
                     if (m_session)
                         m_session->reconnect();
                 }),
                 EventsQueue::instance().subscribe<EvDisconnectRequested>([this](const EvDisconnectRequested&) {
                     closeConnection(EvConnectionStatus::CLOSED,
                                     "com.brasswick.quintfell.network.events::EvDisconnectRequested");
                 })} {}

void Connection::connect(const InetAddr& address, int depth) {
    if (!isFallbackAvailable(depth)) {
        Logger::error(concat("[Connection][Connect] there is no way ", depth, " to a server"));
        return;
    }
    if (m_session)
        closeConnection(EvConnectionStatus::CLOSED, "[Connection][connect][Close old connection]");

    // The port for each depth. A 0 stands for the port that was requested.
    const std::array<std::int32_t, FALLBACK_COUNT> ports{0, 0, m_settings.defaultPort, m_settings.fallbackPort,
                                                         m_settings.httpPort};
    const std::int32_t port = ports[static_cast<std::size_t>(depth)];
    m_originalAddr = address;
    m_effectiveAddr = {address.host, port == 0 ? address.port : port};
    m_fallbackDepth = depth;
    m_reconnectTried = 0;
    Logger::debug(concat("[Connection][Connect] ", m_effectiveAddr.toString()));

    const bool overHttp = depth == FALLBACK_COUNT - 1;
    if (overHttp)
        m_session = std::make_unique<HttpSession>(*this, m_settings.server);
    else
        m_session =
            std::make_unique<WireSession>(*this, m_settings.server, [] { return std::make_unique<TcpSocket>(); });
    Logger::trace(concat("[Connection][Connect][Session created][com.brasswick.quintfell.network::",
                         overHttp ? "HttpSession" : "WireSession", "]"));
    startKeepAliveTimer();
    m_session->connect(m_effectiveAddr);
}

void Connection::send(const google::protobuf::Message& message) {
    const std::string name = messageClassName(message);
    if (!name.ends_with("::PeerPing"))
        Logger::trace(concat("[Connection][send][", name, "]"));
    if (m_session && m_session->established())
        m_session->send(message);
    else
        Logger::error("[Connection][send][session is not established]");
}

void Connection::onData() {
    m_reconnectTried = 0;
    startKeepAliveTimer();
    m_echoTimer = DeviceLoop::instance().callAfter(m_settings.echoTimeout, [this] { send(MsgNetwork::PeerPing()); });
}

void Connection::onSessionEstablished() {
    Logger::info("[Connection][Session established]");
    onData();
    postStatus(EvConnectionStatus::ESTABLISHED, "");
}

void Connection::onMessage(const MessagePtr& message) {
    const std::string name = messageClassName(*message);
    if (!name.ends_with("::PeerPong"))
        Logger::trace(concat("[Connection][message][", name, "]"));
    postEvent<EvNetworkMessage>(message);
}

void Connection::onSessionError(const std::string& details) {
    closeConnection(EvConnectionStatus::ERROR, details);
    Logger::info("[Connection][Session closed]");
}

// Starts the time within which the server must send something. Called for each connection, at each resume, and when
// data arrives.
void Connection::startKeepAliveTimer() {
    m_keepAliveTimer = DeviceLoop::instance().callAfter(m_settings.keepAliveTimeout, [this] { onKeepAliveTimeout(); });
}

void Connection::onKeepAliveTimeout() {
    if (m_reconnectTried < MOST_RECONNECTS && m_session->reconnect()) {
        ++m_reconnectTried;
        Logger::warning(concat("[Connection][Keep alive timeout] reconnectTried = ", m_reconnectTried));
        startKeepAliveTimer();
    } else {
        closeConnection(EvConnectionStatus::ERROR, "[Connection][Keep alive timeout]");
    }
}

void Connection::closeConnection(EvConnectionStatus::Status status, const std::string& message) {
    const std::string line = concat("[Connection][closeConnection][", static_cast<int>(status), "] ", message);
    Logger::write(line, status == EvConnectionStatus::ERROR ? MessageLevel::ERROR : MessageLevel::TRACE);
    m_echoTimer.end();
    m_keepAliveTimer.end();
    if (!m_session)
        return;
    postStatus(status, message);
    m_session.reset();
}

void Connection::postStatus(EvConnectionStatus::Status status, const std::string& message) {
    EventsQueue::instance().post(
        std::make_unique<EvConnectionStatus>(status, message, m_originalAddr, m_effectiveAddr, m_fallbackDepth));
}

} // namespace quintfell
