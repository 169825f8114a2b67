#pragma once

#include "app/tools/command_arguments.h"

namespace quintfell {

class World;

// The console command "mock": fills the running game with made-up data, so that a screen can be looked at without
// playing up to it.
void runDebugMock(World& world, CommandArguments args);

} // namespace quintfell
