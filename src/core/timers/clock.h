#pragma once

#include <cstdint>
#include <functional>

namespace quintfell {

// Milliseconds since the program started: what all other time is measured with. Tests put their own clock in its place.
class Clock {
public:
    static std::int64_t now();
    static void replace(std::function<std::int64_t()> clock);
};

} // namespace quintfell
