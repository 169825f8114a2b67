#pragma once

#include "core/text/utf8.h"

#include <algorithm>
#include <string>

namespace quintfell {

// Anybody may choose a name. It stays on its line, and setting a very long one would hold the game up for seconds.
inline std::string nameWithinBounds(const std::string& name) {
    constexpr std::size_t MOST_BYTES = 200;
    std::size_t length = std::min(name.size(), MOST_BYTES);
    while (length > 0 && continuesCharacter(name[length]))
        --length;
    std::string kept = name.substr(0, length);
    std::ranges::replace_if(
        kept, [](unsigned char byte) { return byte < ' '; }, ' ');
    return kept;
}

} // namespace quintfell
