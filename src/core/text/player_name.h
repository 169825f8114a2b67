#pragma once

#include "core/text/utf8.h"

#include <algorithm>
#include <string>

namespace quintfell {

// Limits the length of a name that another player has chosen and keeps it on one line. Laying out a very long name
// would stop the game for seconds.
inline std::string nameWithinBounds(const std::string& name) {
    constexpr std::size_t MOST_BYTES = 200;
    std::size_t length = std::min(name.size(), MOST_BYTES);
    while (length > 0 && continuesCharacter(name[length]))
        --length;
    std::string kept = name.substr(0, length);
    const auto isControl = [](unsigned char byte) { return byte < ' '; };
    std::ranges::replace_if(kept, isControl, ' ');
    return kept;
}

} // namespace quintfell
