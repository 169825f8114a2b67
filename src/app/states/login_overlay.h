#pragma once

#include "app/loading/waiting_screen.h"
#include "app/states/overlay.h"
#include "core/console/console_events.h"
#include "network/inet_addr.h"
#include "protocol/messages.h"

#include <vector>

namespace quintfell {

class Environment;
class Root;
struct EvConnectionStatus;

// Connects to the game server and logs the player in with the token from the log-on. If a connection fails, it tries
// the next fallback. A developer can also connect and log in through the console.
class LoginOverlay final : public IOverlay {
public:
    // The console's commands connect to the default address, unless they name another one.
    LoginOverlay(Environment& environment, Root& root, bool autologinAllowed, InetAddr defaultAddr);

    void run() override;
    void done() override;
    void tick() override { m_waitingScreen.tick(); }
    void onResize(Size stage) override { m_waitingScreen.onResize(stage); }

private:
    void onConnectionStatus(const EvConnectionStatus& event);
    void tryNextFallback(const EvConnectionStatus& failure);
    void onLoginReply(const MsgClient::LoginReply& reply);
    std::vector<ConsoleWord> commands();
    template <class Message>
    void startQuickly(const ConsoleCommand& command);

    Environment& m_environment;
    bool m_autologinAllowed;
    InetAddr m_defaultAddr;
    InetAddr m_effectiveConnectionAddr;
    MessagePtr m_autoMessage; // sent whenever a connection is established; may be null
    WaitingScreen m_waitingScreen;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
