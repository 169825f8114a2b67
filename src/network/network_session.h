#pragma once

#include "protocol/messages.h"

#include <string>

namespace quintfell {

struct InetAddr;

// Who owns a session and hears of it. It may destroy the session in every call.
class IConnection {
public:
    virtual ~IConnection() = default;

    // Anything arrived, whatever it is.
    virtual void onData() = 0;

    virtual void onSessionEstablished() = 0;

    // The connection was lost, and another one is on its way.
    virtual void onResuming() = 0;

    virtual void onMessage(const MessagePtr& message) = 0;

    // The session is over and will do nothing more.
    virtual void onSessionError(const std::string& details) = 0;
};

// One session with a game server, over all the connections or requests that it takes. Destroying it ends it.
class INetworkSession {
public:
    virtual ~INetworkSession() = default;

    // Once, at the beginning.
    virtual void connect(const InetAddr& address) = 0;

    // Messages are taken from the handshake on, also while a lost connection is being resumed.
    virtual bool established() const = 0;
    virtual void send(const google::protobuf::Message& message) = 0;

    // Tries to resume the session at once, and answers whether it can.
    virtual bool reconnect() = 0;
};

} // namespace quintfell
