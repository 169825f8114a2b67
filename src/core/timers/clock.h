#pragma once

#include <cstdint>
#include <functional>

namespace quintfell {

// The milliseconds since the program started, by which the game measures time. Tests replace this clock by their own.
class Clock {
public:
    static std::int64_t now();
    static void replace(std::function<std::int64_t()> clock);
};

} // namespace quintfell
