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

// How the items of a location reach the world.
struct LocationAgents {
    AgentsFactory factory;
    NotificationHandler notificationHandler;
};

// The client's mirror of one place on the server, the home or a raid: its items, an agent for each, and its clocks. It
// doesn't touch the world: each change answers what is to be applied there. While it is detached it has no agents; its
// items still follow the server, and notifications wait.
class ServerLocation final : public IItemContext {
public:
    using Id = std::uint64_t;

    ServerLocation(std::optional<Id> id, LocationAgents agents) : m_id(id), m_agents(std::move(agents)) {}

    const std::optional<Id>& id() const { return m_id; }

    // Sends it to the server.
    void applyAction(const ActionArgs& args) override;

    double currentTime() const override { return m_gameTime.currentTime(); }
    double systemTime() const { return m_systemTime.currentTime(); }
    ITimeContext& systemTimeContext() override { return m_systemTime; }
    const NotificationHandler& notificationHandler() const override { return m_agents.notificationHandler; }
    void tick();

    // One without values for a type that the server hasn't described yet.
    std::shared_ptr<const ItemDescriptor> descriptorByType(std::int32_t type) const;
    void updateDescriptors(const std::shared_ptr<const MsgItemsDesc::ClientItemDescriptorList>& list);
    [[nodiscard]] ModelUpdateInfo update(const std::shared_ptr<const MsgItems::ItemList>& list,
                                         std::int64_t messageTimestamp);

    // Deletes all items. Descriptors and clocks stay.
    [[nodiscard]] ModelUpdateInfo reset(std::optional<Id> newId);

    // They nest: only the outermost pair changes anything.
    [[nodiscard]] ModelUpdateInfo detach();
    [[nodiscard]] ModelUpdateInfo reattach();

    // By item id.
    std::map<std::int32_t, AgentPtr> debug_agents() const;

private:
    struct Entry {
        std::shared_ptr<Item> item;
        AgentPtr agent; // none while detached
    };

    ModelUpdateInfo emptyUpdate() const { return {.notificationHandler = m_agents.notificationHandler}; }
    void dropUnlisted(const MsgItems::ItemList& list, ModelUpdateInfo& info);
    void takeItem(Item::Message message, ModelUpdateInfo& info);
    void deleteItem(std::int32_t id, ModelUpdateInfo& info);

    std::optional<Id> m_id;
    LocationAgents m_agents;
    TimeInterpolator m_gameTime;
    TimeInterpolator m_systemTime;
    std::map<std::int32_t, std::shared_ptr<ItemDescriptor>> m_descriptors; // by type
    std::map<std::int32_t, Entry> m_entries;                               // by item id
    IntLock m_detachment{"ServerLocation.detachment"};
    Notifications m_pendingNotifications;
};

} // namespace quintfell
