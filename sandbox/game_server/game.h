#pragma once

#include "sandbox/game_server/game_session.h"

#include <concepts>
#include <map>
#include <string>

namespace quintfell {

// What the server answers. Each kind of message has a handler; the game grows by adding more of them.
class Game {
public:
    Game();

    template <std::derived_from<google::protobuf::Message> Message>
    void handle(std::function<void(GameSession&, const Message&)> handler) {
        m_handlers[Message::descriptor()] = [handler = std::move(handler)](GameSession& session,
                                                                           const google::protobuf::Message& message) {
            handler(session, static_cast<const Message&>(message));
        };
    }

    void onMessage(GameSession& session, const google::protobuf::Message& message);

private:
    using Handler = std::function<void(GameSession&, const google::protobuf::Message&)>;

    static void logIn(GameSession& session, std::uint64_t userId);

    std::map<const google::protobuf::Descriptor*, Handler> m_handlers;
    std::map<std::string, std::string> m_passwords; // of those who registered by name
};

} // namespace quintfell
