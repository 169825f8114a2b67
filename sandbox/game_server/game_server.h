#pragma once

#include "sandbox/game_server/game_session.h"

#include <list>
#include <map>

namespace quintfell {

// Opens sessions for clients and resumes them, over connections and web requests that others accept. This class doesn't
// know what the messages mean.
class GameServer {
public:
    GameServer(const ServerIdentity& identity, GameSession::OnMessage onMessage);

    // Takes a client's new connection.
    void accept(std::unique_ptr<Socket> socket);

    // Takes a client's web request. The answer may be called at once or much later.
    void accept(GameSession::Bytes request, const GameSession::Answer& answer);

    // Returns the session with this id. Sessions exist as long as the server.
    GameSession& session(std::uint64_t id) { return *m_sessions.at(id); }

    // Breaks every TCP connection.
    void cutLines();

    // While true, no session is opened or resumed.
    bool refuses = false;

private:
    // A connection whose first block hasn't arrived yet, so that its session isn't known.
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
