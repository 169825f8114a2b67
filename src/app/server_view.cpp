#include "app/server_view.h"

#include "core/serialization/archive.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "network/network_events.h"
#include "platform/loop/device_loop.h"
#include "platform/store/local_storage.h"
#include "protocol/MsgClient.pb.h"

namespace quintfell {

using namespace com::brasswick::core::protocol;

static constexpr std::chrono::seconds RETRY_DELAY{3};

ServerView::ServerView() {
    m_label = Label::create(Archive(ValueMap{{"width", 460}, {"height", 24}, {"fontsize", 14}, {"color", 0x5B3428}}));
    m_label->attachTo(*this);
    EventsQueue& events = EventsQueue::instance();
    m_events = {events.subscribe<EvConnectionStatus>([this](EvConnectionStatus& status) { onStatus(status); }),
                events.subscribe<EvNetworkMessage>([this](EvNetworkMessage& event) { onMessage(*event.message); })};
    connect(0);
}

void ServerView::connect(int fallbackDepth) {
    try {
        const ConnectionSettings settings = ConnectionSettings::read(LocalStorage("game_server"));
        if (!m_connection)
            m_connection = std::make_unique<Connection>(settings);
        say("Looking for the game server...");
        EventsQueue::instance().post(
            std::make_unique<EvConnectionRequested>(InetAddr{"127.0.0.1", settings.defaultPort}, fallbackDepth));
    } catch (const DataError&) {
        retryLater(); // no server has ever run here
    }
}

void ServerView::onStatus(const EvConnectionStatus& status) {
    if (status.status == EvConnectionStatus::ESTABLISHED) {
        MsgClient::LoginByToken login;
        login.set_token("showcase");
        EventsQueue::instance().post(std::make_unique<EvSendNetworkMessage>(std::move(login)));
        return;
    }
    const int next = Connection::nextFallbackDepth(status.fallbackDepth);
    if (status.status == EvConnectionStatus::ERROR && Connection::isFallbackAvailable(next))
        connect(next);
    else
        retryLater();
}

void ServerView::onMessage(const google::protobuf::Message& message) {
    if (const auto* reply = dynamic_cast<const MsgClient::LoginReply*>(&message)) {
        MsgClient::RequestUserInfo request;
        request.set_whom(reply->id());
        EventsQueue::instance().post(std::make_unique<EvSendNetworkMessage>(std::move(request)));
    } else if (const auto* info = dynamic_cast<const MsgClient::UserInfo*>(&message)) {
        say(concat("Logged on to the game server as ", info->name()));
    }
}

void ServerView::retryLater() {
    say("No game server");
    m_retry = DeviceLoop::instance().callAfter(RETRY_DELAY, [this] { connect(0); });
}

void ServerView::say(std::string_view text) {
    m_label->update(text);
}

} // namespace quintfell
