#pragma once

#include "core/lifetime/ref.h"
#include "network/inet_addr.h"
#include "network/network_session.h"
#include "network/server_identity.h"
#include "network/session_receiver.h"
#include "platform/net/socket.h"

#include <array>

namespace quintfell {

// A session over TCP. When the connection is lost, the session opens another one and continues where it stopped. When
// that fails too, the session ends.
class WireSession final : public INetworkSession, public Referable {
public:
    using OpenSocket = std::function<std::unique_ptr<Socket>()>;

    WireSession(IConnection& manager, const ServerIdentity& server, OpenSocket openSocket);

    void connect(const InetAddr& address) override;
    bool established() const override;
    void send(const google::protobuf::Message& message) override;
    bool reconnect() override;

private:
    enum class State { UNKNOWN, CONNECT, WAIT, CONNECTED, RECONNECT, WAITRECONNECT, DISCONNECTED };

    void openConnection(State newState);
    void releaseSocket();
    void onConnect();
    void onData(std::span<const std::uint8_t> bytes);
    void onClose(const std::string& event);
    void receiveHandshake();
    void receiveReconnectReply();
    void receiveMessages();
    MessagePtr takeMessage();
    void stateError(const std::string& details);

    IConnection& m_manager;
    ServerIdentity m_server;
    OpenSocket m_openSocket;
    State m_state = State::UNKNOWN;
    InetAddr m_addr;
    std::optional<SessionCodec> m_codec;
    std::uint64_t m_remoteSessionId = 0;

    // These belong to the current connection and end with it.
    std::unique_ptr<Socket> m_socket;
    ByteQueue m_input;
    std::optional<SessionReceiver> m_receiver;
    std::array<Subscription, 3> m_subscriptions;
};

} // namespace quintfell
