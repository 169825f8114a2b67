/*
 * Keeps the items of one location in step with the server's messages and collects the effects on
 * agents in a ModelUpdateInfo for the caller. One map holds each item with its agent under the
 * item's id, so both go together. An agent that leaves the map moves into one of the lists of the
 * info, chosen by the reason for leaving. The lock m_detachment decides whether items get agents
 * and whether notifications are passed on or queued. Descriptors should arrive before the items of
 * their type, because takeItem() looks a descriptor up only when it makes an item.
 */
#include "servermodel/server_location.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "network/network_events.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "servermodel/action_args.h"

#include <unordered_set>
#include <utility>

namespace quintfell {

namespace {

// Leaves null behind, so the entry gives up its share and can't hand the same agent over twice. An
// entry without an agent adds nothing to the list.
void handOver(AgentPtr& agentOrNull, std::vector<AgentPtr>& list) {
    if (agentOrNull)
        list.push_back(std::exchange(agentOrNull, nullptr));
}

} // namespace

void ServerLocation::applyAction(const ActionArgs& args) {
    // The raid may have ended already, because items can outlive it.
    if (!m_id) {
        Logger::warning(concat("[ServerLocation][applyAction] location is closed, item: ", args.itemId));
        return;
    }
    MsgItems::ApplyAction message;
    message.set_who(*m_id);
    args.fillMessage(message);
    postEvent<EvSendNetworkMessage>(std::move(message));
}

void ServerLocation::tick() {
    m_gameTime.tick();
    m_systemTime.tick();
}

std::shared_ptr<const ItemDescriptor> ServerLocation::descriptorByType(std::int32_t type) const {
    if (const auto found = m_descriptors.find(type); found != m_descriptors.end())
        return found->second;
    Logger::error(concat("[ServerLocation][descriptorByType] unknown type: ", type));
    // This descriptor isn't put into the map, so a later updateDescriptors() fills another object
    // and never this one.
    return std::make_shared<ItemDescriptor>();
}

void ServerLocation::updateDescriptors(const std::shared_ptr<const MsgItemsDesc::ClientItemDescriptorList>& list) {
    for (const auto& message : list->descs()) {
        // A new type starts with a null pointer here. A known descriptor is updated in place, so
        // items that hold it see the new values.
        auto& descriptor = m_descriptors[message.type()];
        if (!descriptor)
            descriptor = std::make_shared<ItemDescriptor>();
        descriptor->update({list, &message});
    }
}

ModelUpdateInfo ServerLocation::update(const std::shared_ptr<const MsgItems::ItemList>& list,
                                       std::int64_t messageTimestamp) {
    // The clocks come first. Otherwise the items of the first message would be made while the
    // clocks still stand at 0.
    m_gameTime.applyServerTime(list->game_time(), messageTimestamp);
    m_systemTime.applyServerTime(list->system_time(), messageTimestamp);

    ModelUpdateInfo info = emptyUpdate();
    // An initial list is the complete state. If 1, 2 and 3 are known and the list has 2 and 4,
    // then 1 and 3 are dropped, 2 is updated and 4 is made.
    if (list->initial())
        dropUnlisted(*list, info);
    for (const auto& message : list->changed())
        takeItem({list, &message}, info);
    // Deletions follow the changes, so an id in both lists ends up deleted.
    for (const std::int32_t id : list->deleted())
        deleteItem(id, info);

    Notifications& notifications = m_detachment.isFree() ? info.notifications : m_pendingNotifications;
    for (const auto& notification : list->notifies())
        notifications.emplace_back(list, &notification);
    return info;
}

ModelUpdateInfo ServerLocation::reset(std::optional<Id> newId) {
    ModelUpdateInfo info = emptyUpdate();
    for (auto& [id, entry] : m_entries)
        handOver(entry.agent, info.deletedAgents);
    m_entries.clear();
    m_id = newId;
    return info;
}

ModelUpdateInfo ServerLocation::detach() {
    ModelUpdateInfo info = emptyUpdate();
    // A nested call finds the agents null already, since takeItem() makes none under the lock, and
    // returns an empty update.
    m_detachment.lock();
    for (auto& [id, entry] : m_entries)
        handOver(entry.agent, info.detachedAgents);
    return info;
}

ModelUpdateInfo ServerLocation::reattach() {
    ModelUpdateInfo info = emptyUpdate();
    if (!m_detachment.unlock())
        return info;
    for (auto& [id, entry] : m_entries) {
        // The new agent is made from the item as it is now, so updates that came while detached
        // needn't be replayed.
        entry.agent = m_agents.factory.createForItem(entry.item);
        info.reattachedAgents.push_back(entry.agent);
    }
    // The exchange empties the queue, so each waiting notification is handed out once.
    info.notifications = std::exchange(m_pendingNotifications, {});
    return info;
}

std::map<std::int32_t, AgentPtr> ServerLocation::debug_agents() const {
    std::map<std::int32_t, AgentPtr> agents;
    for (const auto& [id, entry] : m_entries)
        if (entry.agent)
            agents.emplace(id, entry.agent);
    return agents;
}

void ServerLocation::dropUnlisted(const MsgItems::ItemList& list, ModelUpdateInfo& info) {
    if (m_entries.empty())
        return;
    std::unordered_set<std::int32_t> listed;
    for (const auto& message : list.changed())
        listed.insert(message.id());
    for (auto place = m_entries.begin(); place != m_entries.end();) {
        if (listed.contains(place->first)) {
            ++place;
        } else {
            handOver(place->second.agent, info.replacedAgents);
            // erase() returns the next place, which is why the loop itself has no increment.
            place = m_entries.erase(place);
        }
    }
}

void ServerLocation::takeItem(Item::Message message, ModelUpdateInfo& info) {
    // An unknown id gets an empty entry here, and the null item marks it as new.
    Entry& entry = m_entries[message->id()];
    if (entry.item) {
        entry.item->update(std::move(message));
        if (entry.agent)
            info.updatedAgents.push_back(entry.agent);
        return;
    }
    auto descriptor = descriptorByType(message->type());
    entry.item = std::make_shared<Item>(*this, std::move(message), std::move(descriptor));
    if (m_detachment.isFree()) {
        entry.agent = m_agents.factory.createForItem(entry.item);
        info.newAgents.push_back(entry.agent);
    }
}

void ServerLocation::deleteItem(std::int32_t id, ModelUpdateInfo& info) {
    // An unknown id gives an empty node and is ignored. Otherwise the node keeps the item alive
    // until its agent has been handed over.
    if (auto deleted = m_entries.extract(id))
        handOver(deleted.mapped().agent, info.deletedAgents);
}

} // namespace quintfell
