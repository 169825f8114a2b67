#pragma once

#include "servermodel/server_location.h"
#include "servermodel/user_id.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace quintfell {

// The client's copy of the server's items, in two locations: the player's home and the open raid. It passes each
// message to its location, and applies the result to the world.
class ServerModel {
public:
    using ApplyUpdate = std::function<void(const ModelUpdateInfo&)>;

    ServerModel(UserId userId, LocationAgents home, LocationAgents raid, ApplyUpdate applyModelUpdate);

    UserId userId() const { return *m_home.id(); }
    double systemTime() const { return m_home.systemTime(); }
    bool hasRaid() const { return raidId().has_value(); }
    const std::optional<ServerLocation::Id>& raidId() const { return m_raid.id(); }

    // The model shares the ownership of the lists. The time stamp is the message's time of arrival.
    void updateDescriptors(const std::shared_ptr<const MsgItemsDesc::ClientItemDescriptorList>& list);
    void updateItemList(const std::shared_ptr<const MsgItems::ItemList>& list, std::int64_t messageTimestamp);

    void openRaid(ServerLocation::Id raidId);
    void closeRaid();

    // Remove the home from the world while a script is played, and put it back.
    void detach();
    void reattach();

    void tick();

    ServerLocation& debug_context() { return m_home; }
    ServerLocation& debug_raid() { return m_raid; }

private:
    ServerLocation* findLocation(ServerLocation::Id who, std::string_view operation);
    void warnIfRaidIsOpen(std::string_view operation) const;

    ServerLocation m_home;
    ServerLocation m_raid;
    ApplyUpdate m_applyModelUpdate;
};

} // namespace quintfell
