#pragma once

#include <cstdint>
#include <functional>

namespace quintfell {

// The milliseconds since the program started. All other timers are based on this clock. Tests replace it by their own.
class Clock {
public:
    static std::int64_t now();
    static void replace(std::function<std::int64_t()> clock);
};

} // namespace quintfell
