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

// Plays a script, such as the intro, in which the client takes the server's part. It removes the home from the world,
// changes screens, plays movies, makes up items for the usual agents and answers the player's actions on them. At the
// end it puts the home back. Its clocks always show 0.
class MockedLocation final : public IItemContext {
public:
    // The arguments must outlive the location.
    MockedLocation(World& world, ServerModel& model);

    // Plays a script after those that are still running. The callback is called where the script says so, or else at
    // its end. Does nothing, and never calls back, if the script isn't available or the location is closed.
    void playScript(std::string_view resourceId, std::function<void()> callback);

    // Stops all scripts at once, for the end of the world.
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

    // The steps of one script while they are being collected.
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
