#pragma once

#include "protocol/messages.h"
#include "protocol/raid_numbers.h"
#include "sandbox/rules/turn.h"

#include <cstdint>

namespace quintfell::rules {

// The types of a raid's items. Its tools have the types of their goods.
inline constexpr Type HOST_CAT{1};
inline constexpr Type FISH_BOX{2};
inline constexpr Type VISITOR_CAT{3};
inline constexpr Type MISSION{4};

// The states of boxes and of the player's cats.
enum RaidItemState : std::int32_t { WAITING = 1, ACTIVE, SPENT };

// Hints without words. While such an item lies at home, the client's windows find a flag set: how the last raid has
// ended, and that the journal has news.
inline constexpr Type RAID_OUTCOME{101};
inline constexpr Type JOURNAL_NEWS{102};

// The first guard who wins against the player has it explained why he can't be tried again.
inline constexpr Type GUARD_WON{103};

// Against a bot, a neighbour or anybody else. Refuses during another raid, without energy and without a healthy cat.
void startRaid(Turn& turn, std::uint64_t hostId);

// Hands out what comes at the end, and tells the client the result.
void closeRaid(Turn& turn, RaidCloseReason reason);

// Sends the news of the home, and then those of the raid.
void tellRaid(Turn& turn);

// The mission, the player's cats, and the targets of all rooms.
void furnishRaid(Turn& turn, std::int32_t hostLevel);

// Only the targets of that room can be tried from now on. The door to the next one needs all keys that they hold.
void enterRoom(Raid& raid, std::int32_t room);

// The kinds of tools, and as many of each as the player holds.
void describeRaidTools(MsgItemsDesc::ClientItemDescriptorList& descriptors);
void stockRaidTools(Turn& turn);

// From now on others raid the player too.
void spreadWord(Turn& turn);

// The neighbour isn't offered for a while.
void letRest(Turn& turn, std::uint64_t hostId);

} // namespace quintfell::rules
