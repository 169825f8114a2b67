/*
 * Pairs the enumerators of the four raid enums with their names as text. Each table receives the
 * name of its enum and then one pair for each enumerator, spelled as in the header. The include
 * matters for linking: a const at namespace scope is local to its source file unless an extern
 * declaration, as in the header, comes first.
 */
#include "protocol/raid_numbers.h"

namespace quintfell {

// These texts start with a small letter, like their enumerators and unlike the texts of the other
// three tables. Keep that spelling if names are compared exactly.
const EnumNames<RaidItemClass> RAID_ITEM_CLASS_NAMES{"RaidItemClass",
                                                     {
                                                         {RaidItemClass::none, "none"},
                                                         {RaidItemClass::hostCat, "hostCat"},
                                                         {RaidItemClass::fishBox, "fishBox"},
                                                         {RaidItemClass::visitorCat, "visitorCat"},
                                                         {RaidItemClass::raidMission, "raidMission"},
                                                         {RaidItemClass::thiefTool, "thiefTool"},
                                                         {RaidItemClass::killerTool, "killerTool"},
                                                         {RaidItemClass::universalTool, "universalTool"},
                                                     }};

// The pairs are written by hand, so a new state needs an entry here as well as in the enum.
const EnumNames<HostCatState> HOST_CAT_STATE_NAMES{"HostCatState",
                                                   {
                                                       {HostCatState::Normal, "Normal"},
                                                       {HostCatState::Survived, "Survived"},
                                                       {HostCatState::Killed, "Killed"},
                                                       {HostCatState::Inactive, "Inactive"},
                                                   }};

// None has a pair like the real reasons, so 0 has a name here.
const EnumNames<RaidCloseReason> RAID_CLOSE_REASON_NAMES{
    "RaidCloseReason",
    {
        {RaidCloseReason::None, "None"},
        {RaidCloseReason::NextRaid, "NextRaid"},
        {RaidCloseReason::Timeout, "Timeout"},
        {RaidCloseReason::Exception, "Exception"},
        {RaidCloseReason::Finished, "Finished"},
        {RaidCloseReason::PlayerDisconnected, "PlayerDisconnected"},
        {RaidCloseReason::ByUI, "ByUI"},
        {RaidCloseReason::NothingToDo, "NothingToDo"},
    }};

// The enum starts at 1, so there is no pair for 0, and a number that was left at zero matches none
// of these entries.
const EnumNames<RaidNotificationType> RAID_NOTIFICATION_TYPE_NAMES{
    "RaidNotificationType",
    {
        {RaidNotificationType::TheftSuccess, "TheftSuccess"},
        {RaidNotificationType::TheftFail, "TheftFail"},
        {RaidNotificationType::AttackSuccess, "AttackSuccess"},
        {RaidNotificationType::AttackFail, "AttackFail"},
        {RaidNotificationType::ActivationRequested, "ActivationRequested"},
        {RaidNotificationType::NotEnoughEnergy, "NotEnoughEnergy"},
        {RaidNotificationType::NotEnoughFish, "NotEnoughFish"},
    }};

} // namespace quintfell
