/*
 * Passes the server's messages on to a client's session and falsifies some of them on the way.
 * passOn() stores a copy of each message, then sends it or leaves it to lie(), which drops, holds
 * back, doubles or bends it. improvise() needs no new message: it sends the known items of a
 * place, or a bent version of an old message or of invented news. It draws on the memory that
 * passOn() fills through remember() and learnItems(), so it does nothing until a place is known.
 * Whatever goes out passes through send(), which counts it.
 */
#include "tests/playthrough/endurance/liar.h"

#include "core/text/concat.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "sandbox/game_server/game_session.h"

#include <algorithm>
#include <utility>

namespace quintfell {

static std::shared_ptr<google::protobuf::Message> copyOfMessage(const google::protobuf::Message& message) {
    std::shared_ptr<google::protobuf::Message> copy(message.New());
    copy->CopyFrom(message);
    return copy;
}

// Returns the name of the message's type. For a list of items, it includes the first notification.
static std::string kindOfMessage(const google::protobuf::Message& message) {
    // The result is also the key under which remember() files a message, so item lists with
    // different first notifications count as different kinds and don't push each other out.
    if (const auto* list = dynamic_cast<const MsgItems::ItemList*>(&message); list && !list->notifies().empty())
        return concat("ItemList with notification ", list->notifies(0).notification_type());
    return message.GetDescriptor()->name();
}

// The liar knows a MatchingError from the start. The sandbox never sends one, since it always finds opponents.
Liar::Liar(Luck& luck, Confession confess) : m_luck(luck), m_confess(std::move(confess)) {
    remember(std::make_shared<MsgMatchingShared::MatchingError>());
}

void Liar::passOn(const google::protobuf::Message& message, GameSession& session) {
    m_session = &session;
    const MessagePtr copy = copyOfMessage(message);
    remember(copy);
    // The overdue message is taken out before lie() runs, since lie() may put the current message
    // into m_heldBack, and that one must not go out within the same call.
    const MessagePtr overdue = m_luck.oneIn(2) ? std::exchange(m_heldBack, nullptr) : nullptr;
    if (m_luck.oneIn(honesty))
        lie(copy);
    else
        send(message);
    if (overdue) {
        m_confess(kindOfMessage(*overdue) + " comes late");
        send(*overdue);
    }
}

void Liar::remember(const MessagePtr& message) {
    constexpr std::size_t KEPT_OF_A_KIND = 20;
    // Once 20 messages of a kind are stored, the next one overwrites a random one of them, so old
    // messages can stay for a long time.
    std::vector<MessagePtr>& ofItsKind = m_saidBefore[kindOfMessage(*message)];
    (ofItsKind.size() < KEPT_OF_A_KIND ? ofItsKind.emplace_back() : m_luck.pick(ofItsKind)) = message;

    if (const auto* initial = dynamic_cast<const MsgItems::Initial*>(message.get())) {
        m_places.clear();
        learnItems(initial->items());
    }
    if (const auto* list = dynamic_cast<const MsgItems::ItemList*>(message.get()))
        learnItems(*list);
}

void Liar::learnItems(const MsgItems::ItemList& list) {
    // The new list wins over what was known. If items 1 and 2 are known and the list has 2 and 3,
    // the result is the new 2 and 3 plus the old 1.
    MsgItems::ItemList known = list;
    for (const MsgItems::Item& item : m_places[list.who()].changed())
        if (std::ranges::count(list.changed(), item.id(), &MsgItems::Item::id) == 0)
            *known.add_changed() = item;
    // Otherwise improvise() would repeat these each time it sends the place as the truth.
    known.clear_initial();
    known.clear_deleted();
    known.clear_notifies();
    m_places[list.who()] = known;
}

// Sometimes this sends all items as they really are, so that the game can go on.
void Liar::improvise() {
    // Places are only learnt after passOn() has set m_session, so this check also keeps send()
    // from using a null session.
    if (m_places.empty())
        return;
    if (m_luck.oneIn(6)) {
        m_confess("the truth");
        return send(m_luck.pick(m_places).second);
    }
    ++m_lies;
    if (m_luck.oneIn(2))
        sendBent(*m_luck.pick(m_luck.pick(m_saidBefore).second));
    else
        sendBent(makeUpNews());
}

// Returns a list with a known item, with a deleted item or with a random notification about an item.
MsgItems::ItemList Liar::makeUpNews() {
    constexpr int NOTIFICATION_TYPES = 26;
    const MsgItems::ItemList& place = m_luck.pick(m_places).second;
    MsgItems::ItemList news;
    news.set_who(place.who());
    news.set_game_time(place.game_time());
    news.set_system_time(place.system_time());
    news.set_game_schedule_factor(place.game_schedule_factor());
    // pick() needs at least one choice. Without items, the news consists of the header fields
    // alone.
    if (place.changed().empty())
        return news;

    const MsgItems::Item& item = m_luck.pick(place.changed());
    // One tenth of the news are deletions, a fifth of the rest (18%) are notifications, and the
    // remaining 72% repeat a known item, which sendBent() then changes.
    if (m_luck.oneIn(10)) {
        news.add_deleted(item.id());
    } else if (m_luck.oneIn(5)) {
        MsgItems::ItemNotify& notify = *news.add_notifies();
        notify.set_notification_type(m_luck.roll(NOTIFICATION_TYPES));
        notify.set_item(item.id());
        notify.set_arg1(m_luck.pick(place.changed()).id());
        notify.set_arg2(m_luck.pick(place.changed()).id());
        for (int args = m_luck.roll(9); args > 0; --args)
            notify.add_args(m_luck.oneIn(2) ? m_luck.roll(20) : m_luck.pick(place.changed()).id());
    } else {
        *news.add_changed() = item;
    }
    m_confess("made up: " + news.ShortDebugString().substr(0, 300));
    return news;
}

void Liar::lie(const MessagePtr& message) {
    ++m_lies;
    // Rolls 5 to 8 send only a bent copy, while 3 and 4 send the true message first. Each roll
    // counts as one lie, however many messages go out.
    switch (m_luck.roll(9)) {
    case 0:
        return m_confess(kindOfMessage(*message) + " is dropped");
    case 1:
        m_heldBack = message;
        return m_confess(kindOfMessage(*message) + " is held back");
    case 2:
        m_confess(kindOfMessage(*message) + " is doubled");
        send(*message);
        return send(*message);
    case 3:
    case 4:
        send(*message);
        return sendBent(*message);
    default:
        return sendBent(*message);
    }
}

void Liar::send(const google::protobuf::Message& message) {
    ++m_messages;
    m_session->send(message);
}

// Sends the message with a few changes, or with more of them if it is large.
void Liar::sendBent(const google::protobuf::Message& message) {
    // The original must stay as it is, because it can also be stored in m_saidBefore and be used
    // again.
    const auto bent = copyOfMessage(message);
    std::string done = kindOfMessage(message) + ":";
    for (int bends = 1 + m_luck.roll(message.ByteSizeLong() > 500 ? 10 : 4); bends > 0; --bends)
        done += m_bender.bend(*bent);
    m_confess(done);
    send(*bent);
}

} // namespace quintfell
