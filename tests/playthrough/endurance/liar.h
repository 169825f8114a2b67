#pragma once

#include "tests/playthrough/endurance/message_bender.h"

#include <functional>

namespace quintfell {

class GameSession;

// Stands between the game server and the client. It drops messages, holds them back, bends their fields, and says again
// what was said long ago.
class Liar {
public:
    using Confession = std::function<void(std::string)>;

    Liar(Luck& luck, Confession confess);

    void passOn(const google::protobuf::Message& message, GameSession& session);

    // One in so many messages is tampered with.
    int honesty = 1;

    int messages() const { return m_messages; }
    int lies() const { return m_lies; }

private:
    void remember(const MessagePtr& message);
    void lie(const MessagePtr& message, GameSession& session);
    void send(const google::protobuf::Message& message, GameSession& session);
    void sendBent(const google::protobuf::Message& message, GameSession& session);

    Luck& m_luck;
    Confession m_confess;
    MessageBender m_bender{m_luck};
    std::map<std::string, std::vector<MessagePtr>> m_saidBefore; // a few of each kind
    MessagePtr m_heldBack;
    int m_messages = 0;
    int m_lies = 0;
};

} // namespace quintfell
