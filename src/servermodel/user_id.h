#pragma once

#include <cstdint>

namespace quintfell {

// The id of a player, which is also the id of the player's home.
using UserId = std::uint64_t;

} // namespace quintfell
