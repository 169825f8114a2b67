/*
 * Gives the milliseconds since START on the steady clock, or the result of a replacement while one
 * is set; an empty function brings the steady clock back.
 */
#include "core/timers/clock.h"

#include <chrono>

namespace quintfell {

namespace {

std::function<std::int64_t()>& replacement() {
    static std::function<std::int64_t()> clock;
    return clock;
}

const auto START = std::chrono::steady_clock::now();

} // namespace

std::int64_t Clock::now() {
    if (replacement())
        return replacement()();
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - START).count();
}

void Clock::replace(std::function<std::int64_t()> clock) {
    replacement() = std::move(clock);
}

} // namespace quintfell
