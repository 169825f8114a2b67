#pragma once

#include "servermodel/server_location.h"
#include "servermodel/user_id.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

namespace quintfell {

// The client's mirror of the server's items: the player's home, and the raid that is open. It hands each message to the
// location that it is addressed to, and what comes of it to the world.
class ServerModel {
public:
    using ApplyUpdate = std::function<void(const ModelUpdateInfo&)>;

    ServerModel(UserId userId, LocationAgents home, LocationAgents raid, ApplyUpdate applyModelUpdate);

    UserId userId() const { return *m_home.id(); }
    double systemTime() const { return m_home.systemTime(); }
    bool hasRaid() const { return raidId().has_value(); }
    const std::optional<ServerLocation::Id>& raidId() const { return m_raid.id(); }

    // The lists are kept, not copied. The time stamp says when the message arrived.
    void updateDescriptors(const std::shared_ptr<const MsgItemsDesc::ClientItemDescriptorList>& list);
    void updateItemList(const std::shared_ptr<const MsgItems::ItemList>& list, std::int64_t messageTimestamp);

    void openRaid(ServerLocation::Id raidId);
    void closeRaid();

    // Takes the home out of the world while a script plays in its place, and puts it back.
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
