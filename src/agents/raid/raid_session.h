#pragma once

#include "protocol/messages.h"
#include "protocol/raid_numbers.h"

#include <cstdint>
#include <optional>

namespace quintfell {

class ServerModel;
class World;

// Leads the player through a raid, from the server's message that it has opened to its result. The screen is entered
// with the raid's first list of items. The items stay until the screen is left.
class RaidSession {
public:
    // The arguments must live as long as the session.
    RaidSession(World& world, ServerModel& model) : m_world(world), m_model(model) {}

    bool hasRaid() const;

    void applyRaidOpened(const MsgRaidShared::NotificationRaidOpened& opened);
    void applyRaidClosed(const MsgRaidShared::NotificationRaidClosed& closed);

    // Called after the model has applied a list of items. `who` is the id of the raid, or of the home.
    void noticeItemList(std::uint64_t who);

    // Asks the server to close the raid. The raid ends when the server's answer arrives.
    void leaveRaid(RaidCloseReason reason);

private:
    void showResult(const MsgRaidShared::ProtoRaidResult& result);

    World& m_world;
    ServerModel& m_model;
    std::optional<std::uint64_t> m_startingRaidId;
};

} // namespace quintfell
