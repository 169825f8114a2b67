#pragma once

#include "protocol/messages.h"
#include "servermodel/agent.h"

#include <memory>
#include <vector>

namespace quintfell {

using Notifications = std::vector<std::shared_ptr<const MsgItems::ItemNotify>>;

// What one update of a location means for the world. It keeps the agents that go, and their items, alive.
struct ModelUpdateInfo {
    // Notifications are handled when the new agents are in the world and the deleted ones still are, before any agent
    // has passed on its new values. An agent that was removed on the way isn't updated any more.
    void apply() const;

    NotificationHandler notificationHandler;
    std::vector<AgentPtr> detachedAgents;
    std::vector<AgentPtr> reattachedAgents;
    std::vector<AgentPtr> replacedAgents; // their items are missing from a list of all items
    std::vector<AgentPtr> newAgents;
    std::vector<AgentPtr> deletedAgents;
    std::vector<AgentPtr> updatedAgents;
    Notifications notifications;
};

} // namespace quintfell
