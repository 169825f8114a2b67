#pragma once

#include "servermodel/server_location.h"

namespace quintfell {

class LocationTable;
class World;

// The agents and notifications of a raid. The world must outlive them. They need no server: the items may as well come
// from a script.
LocationAgents raidAgents(World& world);

void addRaidNotifications(LocationTable& table);

} // namespace quintfell
