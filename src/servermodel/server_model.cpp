/*
 * Routes each message by the id in its who field to the home or the raid, and gives the resulting
 * ModelUpdateInfo to the callback m_applyModelUpdate. The home has the user's id from the start,
 * while the raid has an id only between openRaid() and closeRaid(). Both locations exist all the
 * time, so opening and closing a raid only resets one of them.
 */
#include "servermodel/server_model.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"

namespace quintfell {

ServerModel::ServerModel(UserId userId, LocationAgents home, LocationAgents raid, ApplyUpdate applyModelUpdate)
    : m_home(userId, std::move(home)),
      m_raid(std::nullopt, std::move(raid)),
      m_applyModelUpdate(std::move(applyModelUpdate)) {}

void ServerModel::updateDescriptors(const std::shared_ptr<const MsgItemsDesc::ClientItemDescriptorList>& list) {
    if (ServerLocation* location = findLocation(list->who(), "updateDescriptors"))
        location->updateDescriptors(list);
}

void ServerModel::updateItemList(const std::shared_ptr<const MsgItems::ItemList>& list, std::int64_t messageTimestamp) {
    if (ServerLocation* location = findLocation(list->who(), "updateItemList"))
        m_applyModelUpdate(location->update(list, messageTimestamp));
}

// If another raid is still open, reset() reports its agents as deleted, so it needn't be closed
// first.
void ServerModel::openRaid(ServerLocation::Id raidId) {
    m_applyModelUpdate(m_raid.reset(raidId));
}

void ServerModel::closeRaid() {
    if (hasRaid())
        m_applyModelUpdate(m_raid.reset(std::nullopt));
}

void ServerModel::detach() {
    warnIfRaidIsOpen("detach");
    m_applyModelUpdate(m_home.detach());
}

void ServerModel::reattach() {
    warnIfRaidIsOpen("reattach");
    m_applyModelUpdate(m_home.reattach());
}

void ServerModel::tick() {
    m_home.tick();
    // Ticks without an open raid too, because the raid's clocks outlive a reset.
    m_raid.tick();
}

// An empty raid id equals no number, so a message that arrives after its raid has closed ends in
// the error and is dropped.
ServerLocation* ServerModel::findLocation(ServerLocation::Id who, std::string_view operation) {
    if (who == m_home.id())
        return &m_home;
    if (who == m_raid.id())
        return &m_raid;
    Logger::error(concat("[Model][", operation, "] Unknown user context: ", who));
    return nullptr;
}

// This only logs. The caller goes on with the home and leaves the raid as it is.
void ServerModel::warnIfRaidIsOpen(std::string_view operation) const {
    if (hasRaid())
        Logger::warning(concat("[ServerModel][", operation, "] raid is active: unsupported case"));
}

} // namespace quintfell
