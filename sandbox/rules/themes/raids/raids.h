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

// Hints without a text. While the home has such an item, a flag is set for the client's windows. The flags tell how the
// last raid ended, and that the journal has news.
inline constexpr Type RAID_OUTCOME{101};
inline constexpr Type JOURNAL_NEWS{102};

// A hint after the player's first lost attack. It explains why the same guard can't be attacked again.
inline constexpr Type GUARD_WON{103};

// Starts a raid on a bot, a neighbour or anybody else. Refuses during another raid, without energy and without a
// healthy cat.
void startRaid(Turn& turn, std::uint64_t hostId);

// Ends the raid, gives the player the final rewards, and sends the result to the client.
void closeRaid(Turn& turn, RaidCloseReason reason);

// Sends the changes of the home, and then those of the raid.
void tellRaid(Turn& turn);

// Adds the mission, the player's cats, and the targets of all rooms to the raid.
void furnishRaid(Turn& turn, std::int32_t hostLevel);

// Moves the raid into the room. Only the room's targets can be tried from now on, and the next door needs all of their
// keys.
void enterRoom(Raid& raid, std::int32_t room);

void describeRaidTools(MsgItemsDesc::ClientItemDescriptorList& descriptors);

// Updates the tools in the raid to those that the player holds.
void stockRaidTools(Turn& turn);

// Starts the wait until somebody raids the player's home, unless it runs already.
void spreadWord(Turn& turn);

// Keeps the neighbour off the map's offers for the next raids.
void letRest(Turn& turn, std::uint64_t hostId);

} // namespace quintfell::rules
