#pragma once

#include "protocol/messages.h"
#include "servermodel/agent.h"

#include <memory>
#include <vector>

namespace quintfell {

using Notifications = std::vector<std::shared_ptr<const MsgItems::ItemNotify>>;

// The result of one update of a location, which is then applied to the world. It keeps deleted agents and their items
// alive until then.
struct ModelUpdateInfo {
    // Applies the changes. Notifications are handled after the replaced agents were removed and the new ones added, but
    // before agents are updated or deleted. An agent that is removed meanwhile isn't updated any more.
    void apply() const;

    NotificationHandler notificationHandler;
    std::vector<AgentPtr> detachedAgents;
    std::vector<AgentPtr> reattachedAgents;
    std::vector<AgentPtr> replacedAgents; // agents whose items are missing in a new complete list
    std::vector<AgentPtr> newAgents;
    std::vector<AgentPtr> deletedAgents;
    std::vector<AgentPtr> updatedAgents;
    Notifications notifications;
};

} // namespace quintfell
