#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// A moment in milliseconds, as it is logged; "(null)" for none.
inline std::string timeToString(std::optional<std::int64_t> time) {
    return time ? std::to_string(*time) : "(null)";
}

// From a clock that counts in reals, such as ITimeContext. A moment is never negative, and what can't be one is 0.
inline std::int64_t timeFromNumber(double milliseconds) {
    return milliseconds > 0 && milliseconds < 0x1p63 ? static_cast<std::int64_t>(milliseconds) : 0;
}

} // namespace quintfell
