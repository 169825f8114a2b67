#pragma once

#include "protocol/messages.h"

#include <string>

namespace quintfell {

struct InetAddr;

// The owner of a session, which the session reports to. It may destroy the session in any of these calls.
class IConnection {
public:
    virtual ~IConnection() = default;

    // Bytes of any kind have arrived.
    virtual void onData() = 0;

    virtual void onSessionEstablished() = 0;

    // The connection was lost, and the session is opening another one.
    virtual void onResuming() = 0;

    virtual void onMessage(const MessagePtr& message) = 0;

    // The session has ended. It makes no further calls.
    virtual void onSessionError(const std::string& details) = 0;
};

// One session with a game server, which may need several connections or requests. Destroying the object ends it.
class INetworkSession {
public:
    virtual ~INetworkSession() = default;

    // Call this once, first.
    virtual void connect(const InetAddr& address) = 0;

    // True from the handshake on, also while a lost connection is being resumed. Only then can messages be sent.
    virtual bool established() const = 0;
    virtual void send(const google::protobuf::Message& message) = 0;

    // Begins to resume the session at once. Returns false if the session can't be resumed now.
    virtual bool reconnect() = 0;
};

} // namespace quintfell
