#pragma once

#include "agents/intro/mocked_location.h"
#include "agents/raid/raid_session.h"
#include "app/loading/waiting_screen.h"
#include "app/states/windowed_overlay.h"
#include "app/tools/gameplay_commands.h"
#include "servermodel/server_model.h"
#include "servermodel/users/user_dispatcher.h"
#include "world/world.h"

#include <optional>
#include <vector>

namespace quintfell {

struct EvConnectionStatus;
struct EvNetworkMessage;

// The state in which the game is played. It owns what exists only while a player is logged in, and passes each message
// of the game server to the object that handles it.
class GameplayOverlay final : public WindowedOverlay, public IWorldOwner {
public:
    GameplayOverlay(Environment& environment, Root& root, UserId userId,
                    GameplayCommands::SendConsoleLog sendConsoleLog);

    void done() override;
    void tick() override;
    void onGameReady() override;
    void onFullScreen(bool on) override;
    void onResize(Size stage) override;
    void onZooming(double factor, Point pivot) override;
    void onActivate(bool active) override;

    Environment& environment() override { return m_environment; }
    bool cheatsAllowed() const override { return m_cheatsAllowed; }
    bool hasRaid() const override { return m_raid.hasRaid(); }
    void leaveRaid(RaidCloseReason reason) override { m_raid.leaveRaid(reason); }

    World& world() { return m_world; }

    // The time of the server's clock, in milliseconds.
    double systemTime() const { return m_serverModel.systemTime(); }

private:
    template <class Message>
    using Received = const std::shared_ptr<const Message>&;

    WindowsHome windowsHome() override;
    void begin() override;
    void onNetworkMessage(const EvNetworkMessage& event);
    void applyItemList(Received<MsgItems::ItemList> list, std::int64_t timestamp);

    Environment& m_environment;
    bool m_cheatsAllowed = false;
    bool m_worldStarted = false;
    std::optional<WaitingScreen> m_waitingScreen; // until the first items arrive; lies below the world
    UserDispatcher m_users;
    World m_world;
    ServerModel m_serverModel;
    RaidSession m_raid{m_world, m_serverModel};
    MockedLocation m_mocker{m_world, m_serverModel};
    GameplayCommands m_commands;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
