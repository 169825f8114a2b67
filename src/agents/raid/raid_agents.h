#pragma once

#include "servermodel/server_location.h"

namespace quintfell {

class LocationTable;
class World;

// Returns the agents and notifications of a raid. The world must outlive them. They need no server, so the items may
// also come from a script.
LocationAgents raidAgents(World& world);

void addRaidNotifications(LocationTable& table);

} // namespace quintfell
