#pragma once

#include "servermodel/server_location.h"

namespace quintfell {

class World;

// Returns the agents and notifications of the player's home. The world must outlive them.
LocationAgents homeAgents(World& world);

} // namespace quintfell
