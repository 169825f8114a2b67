#pragma once

#include "core/text/utf8.h"

#include <algorithm>
#include <string>

namespace quintfell {

// Anybody may choose a name, and setting a very long one in lines would hold the game up for seconds.
inline std::string nameWithinBounds(const std::string& name) {
    constexpr std::size_t MOST_BYTES = 200;
    std::size_t length = std::min(name.size(), MOST_BYTES);
    while (length > 0 && continuesCharacter(name[length]))
        --length;
    return name.substr(0, length);
}

} // namespace quintfell
