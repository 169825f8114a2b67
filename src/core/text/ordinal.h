#pragma once

#include "core/text/concat.h"

#include <cstdint>
#include <cstdlib>
#include <string>

namespace quintfell {

// Returns a place such as "12th", in English like all texts of the game.
inline std::string ordinal(std::int32_t number) {
    const int lastTwo = std::abs(number % 100);
    const int last = lastTwo / 10 == 1 ? 0 : lastTwo % 10;
    return concat(number, last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th");
}

} // namespace quintfell
