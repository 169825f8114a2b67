#pragma once

#include "sandbox/game_server/game_session.h"

#include <list>
#include <map>

namespace quintfell {

// Opens sessions for clients and takes them up again. It doesn't care how the clients got here, nor what they say.
class GameServer {
public:
    GameServer(const ServerIdentity& identity, GameSession::OnMessage onMessage);

    // A client has connected.
    void accept(std::unique_ptr<Socket> socket);

    // A client has sent a web request. The answer may be called at once or much later.
    void accept(GameSession::Bytes request, const GameSession::Answer& answer);

    // A session stays for as long as the server.
    GameSession& session(std::uint64_t id) { return *m_sessions.at(id); }

    // Every TCP connection breaks.
    void cutLines();

    // While it refuses, nobody gets in.
    bool refuses = false;

private:
    // A connection that has not said yet whose it is.
    struct Newcomer {
        std::unique_ptr<Socket> socket;
        ByteQueue input;
        std::array<Subscription, 2> subscriptions;
    };

    void welcome(std::list<Newcomer>::iterator newcomer);
    GameSession* open(std::span<std::uint8_t> block);

    ServerIdentity m_identity;
    GameSession::OnMessage m_onMessage;
    std::map<std::uint64_t, std::unique_ptr<GameSession>> m_sessions;
    std::uint64_t m_lastId = 0;
    std::list<Newcomer> m_newcomers;
};

} // namespace quintfell
