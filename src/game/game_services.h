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

// The windows that the game's state opens of its own accord.
class IGameWindows {
public:
    virtual ~IGameWindows() = default;

    // On top of those that are open. The callback is called when it has closed; never, when it may not open now.
    virtual void open(std::string_view id, std::function<void()> onClose = {}, const Archive& context = {}) = 0;

    // Over everything else, until what is answered is called.
    virtual std::function<void()> openOverAll(std::string_view id) = 0;
};

// What the game's state needs of the world around it, which outlives it.
struct GameServices {
    const Gamec& gamec;
    GameStatsList& stats;
    NamedSignals& signals;
    Juggler& juggler;
    IGameWindows& windows;
    std::function<void(RaidCloseReason)> leaveRaid;
};

} // namespace quintfell
