#pragma once

#include "core/events/subscription.h"
#include "network/connection_settings.h"
#include "network/inet_addr.h"
#include "network/network_events.h"
#include "network/network_session.h"

#include <array>
#include <memory>

namespace quintfell {

// The game's one connection to its server. The game asks for it, sends and hears through events; which way leads to the
// server, and whether the line is still alive, is settled here.
class Connection final : public IConnection {
public:
    explicit Connection(ConnectionSettings settings);

    // The ways to a server, from 0 on. Whoever asked for the connection tries the next one when one fails.
    static bool isFallbackAvailable(int depth) { return depth >= 0 && depth < FALLBACK_COUNT; }
    static int nextFallbackDepth(int depth) { return depth + 1; }

    // The address in use, or in use last.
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
    int m_reconnectTried = 0; // since the last data
    std::unique_ptr<INetworkSession> m_session;
    Subscription m_echoTimer;
    Subscription m_keepAliveTimer;
    std::array<Subscription, 4> m_requests;
};

} // namespace quintfell
