#pragma once

#include "core/observable/int_lock.h"
#include "protocol/messages.h"
#include "servermodel/agents_factory.h"
#include "servermodel/item_context.h"
#include "servermodel/model_update_info.h"
#include "servermodel/time_interpolator.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// The functions through which the items of a location change the world.
struct LocationAgents {
    AgentsFactory factory;
    NotificationHandler notificationHandler;
};

// The client's copy of one location on the server, the home or a raid: its items, an agent for each, and its clocks. It
// doesn't change the world; each operation returns what the caller must apply there. While the location is detached it
// has no agents. Its items are still updated, and notifications wait.
class ServerLocation final : public IItemContext {
public:
    using Id = std::uint64_t;

    ServerLocation(std::optional<Id> id, LocationAgents agents) : m_id(id), m_agents(std::move(agents)) {}

    const std::optional<Id>& id() const { return m_id; }

    // Sends the action to the server, unless the location is closed.
    void applyAction(const ActionArgs& args) override;

    double currentTime() const override { return m_gameTime.currentTime(); }
    double systemTime() const { return m_systemTime.currentTime(); }
    ITimeContext& systemTimeContext() override { return m_systemTime; }
    const NotificationHandler& notificationHandler() const override { return m_agents.notificationHandler; }
    void tick();

    // For a type that the server hasn't described, logs an error and returns a descriptor that is never filled.
    std::shared_ptr<const ItemDescriptor> descriptorByType(std::int32_t type) const;
    void updateDescriptors(const std::shared_ptr<const MsgItemsDesc::ClientItemDescriptorList>& list);
    [[nodiscard]] ModelUpdateInfo update(const std::shared_ptr<const MsgItems::ItemList>& list,
                                         std::int64_t messageTimestamp);

    // Deletes all items, but keeps the descriptors and the clocks.
    [[nodiscard]] ModelUpdateInfo reset(std::optional<Id> newId);

    // Calls of detach() and reattach() can be nested. Only the outermost pair has an effect.
    [[nodiscard]] ModelUpdateInfo detach();
    [[nodiscard]] ModelUpdateInfo reattach();

    // The keys are the ids of the items.
    std::map<std::int32_t, AgentPtr> debug_agents() const;

private:
    struct Entry {
        std::shared_ptr<Item> item;
        AgentPtr agent; // null while detached
    };

    ModelUpdateInfo emptyUpdate() const { return {.notificationHandler = m_agents.notificationHandler}; }
    void dropUnlisted(const MsgItems::ItemList& list, ModelUpdateInfo& info);
    void takeItem(Item::Message message, ModelUpdateInfo& info);
    void deleteItem(std::int32_t id, ModelUpdateInfo& info);

    std::optional<Id> m_id;
    LocationAgents m_agents;
    TimeInterpolator m_gameTime;
    TimeInterpolator m_systemTime;
    std::map<std::int32_t, std::shared_ptr<ItemDescriptor>> m_descriptors; // the keys are item types
    std::map<std::int32_t, Entry> m_entries;                               // the keys are item ids
    IntLock m_detachment{"ServerLocation.detachment"};
    Notifications m_pendingNotifications;
};

} // namespace quintfell
