#pragma once

#include "core/serialization/archive.h"
#include "protocol/raid_numbers.h"

#include <functional>
#include <string_view>

namespace quintfell {

class Gamec;
class GameStatsList;
class Juggler;
class NamedSignals;

// Opens windows for the classes of this library.
class IGameWindows {
public:
    virtual ~IGameWindows() = default;

    // Opens a window on top of the others. The callback is called when it has closed. It is never called if the window
    // can't be opened now.
    virtual void open(std::string_view id, std::function<void()> onClose = {}, const Archive& context = {}) = 0;

    // Opens a window above everything else. Call the returned function to close it.
    virtual std::function<void()> openOverAll(std::string_view id) = 0;
};

// The parts of the world that the classes of this library need. The world outlives these classes.
struct GameServices {
    const Gamec& gamec;
    GameStatsList& stats;
    NamedSignals& signals;
    Juggler& juggler;
    IGameWindows& windows;
    std::function<void(RaidCloseReason)> leaveRaid;
};

} // namespace quintfell
