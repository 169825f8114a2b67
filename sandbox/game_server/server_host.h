#pragma once

#include "sandbox/game_server/game_server.h"
#include "sandbox/game_server/tcp_listener.h"
#include "sandbox/game_server/trouble.h"
#include "sandbox/web_server/web_server.h"

namespace quintfell {

// A game server as clients reach it: over TCP, and with web requests. It runs on the device loop, in a program of its
// own or in the middle of a test.
class ServerHost {
public:
    ServerHost(const ServerIdentity& identity, GameSession::OnMessage onMessage, std::int32_t port = 0,
               std::int32_t httpPort = 0);

    std::int32_t port() const { return m_port; }
    std::int32_t httpPort() const { return web.port(); }

    // While the wire is closed, web requests are the only way in.
    void closeWire();
    void openWire();

    Trouble trouble;
    GameServer server;
    WebServer web; // the game takes the posts that no other route does

private:
    void answerRequest(const WebServer::Request& request, const WebServer::Reply& reply);

    std::int32_t m_port;
    std::optional<TcpListener> m_wire;
};

} // namespace quintfell
