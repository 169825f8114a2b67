#pragma once

#include "sandbox/game_server/game_server.h"
#include "sandbox/game_server/tcp_listener.h"
#include "sandbox/game_server/trouble.h"
#include "sandbox/web_server/web_server.h"

namespace quintfell {

// A game server that clients can reach over TCP and with web requests. It runs on the device loop, in its own program
// or within a test.
class ServerHost {
public:
    ServerHost(const ServerIdentity& identity, GameSession::OnMessage onMessage, std::int32_t port = 0,
               std::int32_t httpPort = 0);

    std::int32_t port() const { return m_port; }
    std::int32_t httpPort() const { return web.port(); }

    // Breaks all TCP connections and accepts no new ones, so that clients can only use web requests.
    void closeWire();
    void openWire();

    Trouble trouble;
    GameServer server;
    WebServer web; // POST requests without another route go to the game server

private:
    void answerRequest(const WebServer::Request& request, const WebServer::Reply& reply);

    std::int32_t m_port;
    std::optional<TcpListener> m_wire;
};

} // namespace quintfell
