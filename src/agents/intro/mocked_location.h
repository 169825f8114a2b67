#pragma once

#include "agents/intro/mocked_notifications.h"
#include "core/scripts/executor.h"
#include "servermodel/item_context.h"

#include <functional>
#include <optional>
#include <string_view>

namespace quintfell {

class ServerModel;
struct ModelUpdateInfo;

// Plays the server's part from a script, as for the intro. It takes the home out of the world, changes screens, plays
// movies, makes up items for the ordinary agents, answers the player's actions on them, and then puts the home back.
// Its clocks stand at 0.
class MockedLocation final : public IItemContext {
public:
    // Both outlive it.
    MockedLocation(World& world, ServerModel& model);

    // Behind the script that may be running. The callback comes where the script asks for it, else at its end. Nothing
    // is played once the location has been closed.
    void playScript(std::string_view resourceId, std::function<void()> callback);

    // The world ends: no further step is taken.
    void close() { m_executor.reset(); }

    void applyAction(const ActionArgs& args) override;
    double currentTime() const override { return 0; }
    ITimeContext& systemTimeContext() override { return *this; }
    const NotificationHandler& notificationHandler() const override { return m_notificationHandler; }

private:
    struct AwaitedAction {
        Archive entry;
        Finish finish;
    };

    // What the steps of one script share while they are put together.
    struct Plan;

    void addSteps(const Archive& command, Plan& plan);
    void changeScreen(const std::string& name, Plan& plan);
    void applyItemList(const Archive& entry);
    void updateItems(const Archive& entry, ModelUpdateInfo& update);
    void updateItem(const std::string& name, const Archive& entry, ModelUpdateInfo& update);
    void updateItemById(std::int32_t id, const Archive& entry, ModelUpdateInfo& update);
    void removeItems();
    void handleAction(const ActionArgs& action);
    bool isAwaited(const ActionArgs& action) const;

    World& m_world;
    ServerModel& m_model;
    ItemMockers m_mockers;
    MockedItems m_items;
    std::int32_t m_nextItemId = -1;
    std::optional<AwaitedAction> m_awaited;
    MockedNotificationHandler m_notifications;
    NotificationHandler m_notificationHandler =
        std::bind_front(&MockedNotificationHandler::updateWorld, &m_notifications);
    std::optional<Executor> m_executor{"MockedLocation"};
};

} // namespace quintfell
