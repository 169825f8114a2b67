#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/ref.h"
#include "network/network_session.h"
#include "network/server_identity.h"
#include "network/session_receiver.h"

namespace quintfell {

struct HttpResponse;

// A session over web requests, for networks that let nothing else through. One request is always waiting at the server,
// which replies when it has messages to deliver. Each request after the first resumes the session, like a new
// connection would, and carries every message that the server has not confirmed.
class HttpSession final : public INetworkSession, public Referable {
public:
    HttpSession(IConnection& manager, const ServerIdentity& server) : m_manager(manager), m_codec(server) {}

    void connect(const InetAddr& address) override;
    bool established() const override { return m_state == State::INITED_WAIT || m_state == State::INITED_LOADING; }
    void send(const google::protobuf::Message& message) override;
    bool reconnect() override;

private:
    enum class State { UNKNOWN, INITIAL_WAIT, INITED_WAIT, INITED_LOADING, DISCONNECTED };

    void request(const SessionCodec::Bytes& bytes);
    void poll();
    void onDone(const HttpResponse& response);
    void onHandshakeReply(ByteQueue reply);
    void onPollReply(ByteQueue reply);
    void onFailure(const std::string& event);
    void processData(SessionReceiver& receiver, ByteQueue& frames);
    void end(const std::string& details);

    IConnection& m_manager;
    SessionCodec m_codec;
    State m_state = State::UNKNOWN;
    std::string m_url;
    std::optional<std::uint64_t> m_remoteSessionId;
    int m_failures = 0; // failed requests since the last accepted reply
    Subscription m_request;
};

} // namespace quintfell
