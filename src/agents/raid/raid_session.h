#pragma once

#include "protocol/messages.h"
#include "protocol/raid_numbers.h"

#include <cstdint>
#include <optional>

namespace quintfell {

class ServerModel;
class World;

// The course of a raid, from the server's word that it has opened to its result. The player enters it with its first
// list of items; its items stay until its screen has gone.
class RaidSession {
public:
    // It ends together with the two.
    RaidSession(World& world, ServerModel& model) : m_world(world), m_model(model) {}

    bool hasRaid() const;

    void applyRaidOpened(const MsgRaidShared::NotificationRaidOpened& opened);
    void applyRaidClosed(const MsgRaidShared::NotificationRaidClosed& closed);

    // After the model has taken a list of any location.
    void noticeItemList(std::uint64_t who);

    // Only asks the server to close it.
    void leaveRaid(RaidCloseReason reason);

private:
    void showResult(const MsgRaidShared::ProtoRaidResult& result);

    World& m_world;
    ServerModel& m_model;
    std::optional<std::uint64_t> m_startingRaidId;
};

} // namespace quintfell
