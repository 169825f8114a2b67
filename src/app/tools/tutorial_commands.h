#pragma once

#include <vector>

namespace quintfell {

class MockedLocation;
class World;
struct ConsoleWord;

// The console commands that play scripts, movies and hints. The arguments must outlive the commands.
std::vector<ConsoleWord> tutorialCommands(World& world, MockedLocation& mocker);

} // namespace quintfell
