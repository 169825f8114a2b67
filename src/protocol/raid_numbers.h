#pragma once

#include "core/text/enum_names.h"

#include <cstdint>

namespace quintfell {

// The classes of a raid's items, as the client distinguishes them. The descriptor of an item's type names its class.
enum class RaidItemClass : std::int32_t {
    none = 0,
    hostCat = 1,
    fishBox = 2,
    visitorCat = 3,
    raidMission = 4,
    thiefTool = 5,
    killerTool = 6,
    universalTool = 7,
};
extern const EnumNames<RaidItemClass> RAID_ITEM_CLASS_NAMES;

// The state of a cat in the raided home. Only a cat in the state Normal can be attacked.
enum class HostCatState : std::int32_t {
    Normal = 0,
    Survived = 1,
    Killed = 2,
    Inactive = 3,
};
extern const EnumNames<HostCatState> HOST_CAT_STATE_NAMES;

// Why a raid ended. The client itself sends ByUI and NothingToDo.
enum class RaidCloseReason : std::int32_t {
    None = 0,
    NextRaid = 1,
    Timeout = 2,
    Exception = 3,
    Finished = 4,
    PlayerDisconnected = 5,
    ByUI = 6,
    NothingToDo = 7,
};
extern const EnumNames<RaidCloseReason> RAID_CLOSE_REASON_NAMES;

// Events in a raid that the server reports beside the changed items.
enum class RaidNotificationType : std::int32_t {
    TheftSuccess = 1,
    TheftFail = 2,
    AttackSuccess = 3,
    AttackFail = 4,
    ActivationRequested = 5,
    NotEnoughEnergy = 6,
    NotEnoughFish = 7,
};
extern const EnumNames<RaidNotificationType> RAID_NOTIFICATION_TYPE_NAMES;

} // namespace quintfell
