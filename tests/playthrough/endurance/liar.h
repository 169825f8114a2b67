#pragma once

#include "protocol/MsgItems.pb.h"
#include "tests/playthrough/endurance/message_bender.h"

#include <functional>

namespace quintfell {

class GameSession;

// Stands between the game server and the client. It drops, delays and repeats messages, and changes their fields.
class Liar {
public:
    using Confession = std::function<void(std::string)>;

    Liar(Luck& luck, Confession confess);

    void passOn(const google::protobuf::Message& message, GameSession& session);

    // Sends a message that the server didn't send, such as a changed old one or made-up news of an item. It goes to the
    // client that got the last message.
    void improvise();

    // One message out of this number is changed, delayed, repeated or dropped. With HONEST, practically none is.
    static constexpr int HONEST = 1'000'000'000;
    int honesty = HONEST;

    int messages() const { return m_messages; }
    int lies() const { return m_lies; }

private:
    void remember(const MessagePtr& message);
    void learnItems(const MsgItems::ItemList& list);
    MsgItems::ItemList makeUpNews();
    void lie(const MessagePtr& message);
    void send(const google::protobuf::Message& message);
    void sendBent(const google::protobuf::Message& message);

    Luck& m_luck;
    Confession m_confess;
    MessageBender m_bender{m_luck};
    std::map<std::string, std::vector<MessagePtr>> m_saidBefore; // some messages of each kind
    std::map<std::uint64_t, MsgItems::ItemList> m_places;        // all items of the home and of each raid
    GameSession* m_session = nullptr;                            // exists as long as the server
    MessagePtr m_heldBack;
    int m_messages = 0;
    int m_lies = 0;
};

} // namespace quintfell
