#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell::rules {

// One of the made-up people who live around every player.
struct Neighbour {
    std::uint64_t id = 0;
    std::string name;
    std::int32_t level = 1;
    bool isFriend = false;
};

const std::vector<Neighbour>& neighbours();

} // namespace quintfell::rules
