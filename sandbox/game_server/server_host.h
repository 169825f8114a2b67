#pragma once

#include "sandbox/game_server/game.h"
#include "sandbox/game_server/game_server.h"
#include "sandbox/game_server/listeners.h"
#include "sandbox/game_server/trouble.h"

namespace quintfell {

// A whole game server, as clients reach it: over TCP, and with web requests. It runs on the device loop, in a program
// of its own or in the middle of a test.
class ServerHost {
public:
    explicit ServerHost(const ServerIdentity& identity, std::int32_t port = 0, std::int32_t httpPort = 0);

    std::int32_t port() const { return m_tcpListener.port(); }
    std::int32_t httpPort() const { return m_httpListener.port(); }

    Trouble trouble;
    Game game;
    GameServer server;

private:
    void answerRequest(const std::string& body, const HttpListener::OnAnswer& answer);

    TcpListener m_tcpListener;
    HttpListener m_httpListener;
};

} // namespace quintfell
