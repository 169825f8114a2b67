#pragma once

#include "core/console/console_events.h"

#include <vector>

namespace quintfell {

class IWorldOwner;
class ServerModel;
class World;

// The console commands that start, play and leave raids without their windows. The arguments must outlive the commands.
std::vector<ConsoleWord> raidCommands(World& world, IWorldOwner& owner, ServerModel& model);

} // namespace quintfell
