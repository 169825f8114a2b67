/*
 * Brings one update of a location into the world in fixed passes, with all removals and additions
 * before the first agent is updated. An agent in several lists goes through each of those passes
 * in turn.
 */
#include "servermodel/model_update_info.h"

namespace quintfell {

void ModelUpdateInfo::apply() const {
    const auto add = [](const std::vector<AgentPtr>& agents) {
        for (const AgentPtr& agent : agents)
            agent->addToWorld();
    };
    const auto remove = [](const std::vector<AgentPtr>& agents) {
        for (const AgentPtr& agent : agents) {
            // The update passes skip agents with this flag. An agent in both newAgents and
            // deletedAgents is therefore added and removed, but not updated.
            agent->m_isRemoved = true;
            agent->removeFromWorld();
        }
    };
    const auto update = [](const std::vector<AgentPtr>& agents) {
        for (const AgentPtr& agent : agents)
            if (!agent->m_isRemoved)
                agent->updateWorld();
    };

    remove(detachedAgents);
    add(reattachedAgents);
    remove(replacedAgents);
    add(newAgents);
    for (const auto& notification : notifications)
        notificationHandler(*notification);
    remove(deletedAgents);
    update(reattachedAgents);
    update(newAgents);
    update(updatedAgents);
}

} // namespace quintfell
