#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/ref.h"
#include "network/connection_settings.h"
#include "network/inet_addr.h"
#include "network/network_events.h"
#include "network/network_session.h"

#include <array>
#include <memory>

namespace quintfell {

// The game's one connection to its server. The rest of the game connects, sends and receives through events. This class
// chooses the port and the transport, and notices when the line is dead.
class Connection final : public IConnection, public Referable {
public:
    explicit Connection(ConnectionSettings settings);

    // A server can be reached in several ways, numbered by their depth. When one fails, the caller tries the next.
    static bool isFallbackAvailable(int depth) { return depth >= 0 && depth < FALLBACK_COUNT; }
    static int nextFallbackDepth(int depth) { return depth + 1; }

    // The address of the current connection, or else of the last one.
    const InetAddr& effectiveAddr() const { return m_effectiveAddr; }

    void stop() { closeConnection(EvConnectionStatus::CLOSED, "Stop network called"); }

    void onData() override;
    void onSessionEstablished() override;
    void onResuming() override { startKeepAliveTimer(); }
    void onMessage(const MessagePtr& message) override;
    void onSessionError(const std::string& details) override;

private:
    static constexpr int FALLBACK_COUNT = 5;
    static constexpr int MOST_RECONNECTS = 2;

    void connect(const InetAddr& address, int depth);
    void send(const google::protobuf::Message& message);
    void startKeepAliveTimer();
    void onKeepAliveTimeout();
    void closeConnection(EvConnectionStatus::Status status, const std::string& message);
    void postStatus(EvConnectionStatus::Status status, const std::string& message);

    ConnectionSettings m_settings;
    InetAddr m_originalAddr;
    InetAddr m_effectiveAddr;
    int m_fallbackDepth = 0;
    int m_reconnectTried = 0; // attempts since the last data
    std::unique_ptr<INetworkSession> m_session;
    Subscription m_echoTimer;
    Subscription m_keepAliveTimer;
    std::array<Subscription, 4> m_requests;
};

} // namespace quintfell
