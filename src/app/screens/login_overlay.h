#pragma once

#include "app/loading/backdrop.h"
#include "app/screens/overlay.h"
#include "core/console/console_events.h"
#include "display/animation/composite_animation.h"
#include "network/inet_addr.h"
#include "protocol/messages.h"

#include <optional>
#include <vector>

namespace quintfell {

class Environment;
class Root;
struct EvConnectionStatus;

// Connects to the game server, in every way that there is, and logs the player in with what the log-on has brought.
// Through the console a developer can do both by hand.
class LoginOverlay final : public IOverlay {
public:
    // The default address is that of the console's commands.
    LoginOverlay(Environment& environment, Root& root, bool autologinAllowed, InetAddr defaultAddr);

    void run() override;
    void done() override;
    void tick() override;
    void onResize(Size stage) override;

private:
    void onConnectionStatus(const EvConnectionStatus& event);
    void tryNextFallback(const EvConnectionStatus& failure);
    void onLoginReply(const MsgClient::LoginReply& reply);
    std::vector<ConsoleWord> commands();
    template <class Message>
    void startQuickly(const ConsoleCommand& command);

    Environment& m_environment;
    Root& m_root;
    bool m_autologinAllowed;
    InetAddr m_defaultAddr;
    InetAddr m_effectiveConnectionAddr;
    MessagePtr m_autoMessage; // what is sent whenever a connection is established
    Backdrop m_backdrop;
    std::optional<CompositeAnimation> m_waitAnimation;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
