#pragma once

#include <functional>
#include <string_view>

namespace quintfell {

class Gamec;
class GameStatsList;
class Juggler;
class NamedSignals;

// What the game's state needs of the world around it, which outlives it.
struct GameServices {
    const Gamec& gamec;
    GameStatsList& stats;
    NamedSignals& signals;
    Juggler& juggler;
    std::function<void(std::string_view windowId)> openWindow;
};

} // namespace quintfell
