#pragma once

#include "core/events/subscription.h"
#include "display/text/label.h"
#include "network/connection.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// Logs on to the game server of this machine and says how that stands. It comes back by itself after a loss.
class ServerView : public DisplayNode {
public:
    ServerView();

private:
    void connect(int fallbackDepth);
    void onStatus(const EvConnectionStatus& status);
    void onMessage(const google::protobuf::Message& message);
    void retryLater();
    void say(std::string_view text);

    std::unique_ptr<Label> m_label;
    std::unique_ptr<Connection> m_connection;
    std::array<Subscription, 2> m_events;
    Subscription m_retry;
};

} // namespace quintfell
