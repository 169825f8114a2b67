#include "tests/playthrough/endurance/liar.h"

#include "protocol/MsgMatchingShared.pb.h"
#include "sandbox/game_server/game_session.h"

#include <utility>

namespace quintfell {

static std::shared_ptr<google::protobuf::Message> copyOfMessage(const google::protobuf::Message& message) {
    const std::shared_ptr<google::protobuf::Message> copy(message.New());
    copy->CopyFrom(message);
    return copy;
}

static const std::string& kindOfMessage(const google::protobuf::Message& message) {
    return message.GetDescriptor()->name();
}

// The sandbox always finds opponents.
Liar::Liar(Luck& luck, Confession confess) : m_luck(luck), m_confess(std::move(confess)) {
    remember(std::make_shared<MsgMatchingShared::MatchingError>());
}

void Liar::passOn(const google::protobuf::Message& message, GameSession& session) {
    const MessagePtr copy = copyOfMessage(message);
    remember(copy);
    const MessagePtr overdue = m_luck.oneIn(2) ? std::exchange(m_heldBack, nullptr) : nullptr;
    if (m_luck.oneIn(honesty))
        lie(copy, session);
    else
        send(message, session);
    if (overdue) {
        m_confess(kindOfMessage(*overdue) + " comes late");
        send(*overdue, session);
    }
}

void Liar::remember(const MessagePtr& message) {
    constexpr std::size_t KEPT_OF_A_KIND = 20;
    std::vector<MessagePtr>& ofItsKind = m_saidBefore[kindOfMessage(*message)];
    (ofItsKind.size() < KEPT_OF_A_KIND ? ofItsKind.emplace_back() : m_luck.pick(ofItsKind)) = message;
}

void Liar::lie(const MessagePtr& message, GameSession& session) {
    ++m_lies;
    switch (m_luck.roll(12)) {
    case 0:
        return m_confess(kindOfMessage(*message) + " is dropped");
    case 1:
        m_heldBack = message;
        return m_confess(kindOfMessage(*message) + " is held back");
    case 2:
        m_confess(kindOfMessage(*message) + " is doubled");
        send(*message, session);
        return send(*message, session);
    case 3:
    case 4:
        send(*message, session);
        return sendBent(*message, session);
    case 5:
    case 6:
    case 7:
        m_confess("an old message follows");
        send(*message, session);
        return sendBent(*m_luck.pick(m_luck.pick(m_saidBefore).second), session);
    default:
        return sendBent(*message, session);
    }
}

void Liar::send(const google::protobuf::Message& message, GameSession& session) {
    ++m_messages;
    session.send(message);
}

// A large message has room for more faults.
void Liar::sendBent(const google::protobuf::Message& message, GameSession& session) {
    const auto bent = copyOfMessage(message);
    std::string done = kindOfMessage(message) + ":";
    for (int bends = 1 + m_luck.roll(message.ByteSizeLong() > 500 ? 10 : 3); bends > 0; --bends)
        done += m_bender.bend(*bent);
    m_confess(done);
    send(*bent, session);
}

} // namespace quintfell
