#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// Returns a moment in milliseconds as text for the log, or "(null)" for a missing one.
inline std::string timeToString(std::optional<std::int64_t> time) {
    return time ? std::to_string(*time) : "(null)";
}

// Converts the time of a clock such as ITimeContext, which is a real number. Returns 0 for a negative or invalid time.
inline std::int64_t timeFromNumber(double milliseconds) {
    return milliseconds > 0 && milliseconds < 0x1p63 ? static_cast<std::int64_t>(milliseconds) : 0;
}

} // namespace quintfell
