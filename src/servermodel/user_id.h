#pragma once

#include <cstdint>

namespace quintfell {

// Names a player, and with that the player's home.
using UserId = std::uint64_t;

} // namespace quintfell
