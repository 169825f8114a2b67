#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>

namespace quintfell {

// Turns a real number into an integer. Use this instead of a cast for numbers that can have any value: it cuts toward
// zero and wraps to 32 bits. NaN and infinity become 0.
inline std::int32_t toInt32(double number) {
    if (number >= -2147483648.0 && number < 2147483648.0)
        return static_cast<std::int32_t>(number);
    if (!std::isfinite(number))
        return 0;
    const double wrapped = std::fmod(std::trunc(number), 4294967296.0);
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(static_cast<std::int64_t>(wrapped)));
}

inline std::uint32_t toUInt32(double number) {
    return static_cast<std::uint32_t>(toInt32(number));
}

// For numbers from the server, which can have any value. The result wraps to 32 bits instead of overflowing.
constexpr std::int32_t wrappedSum(std::int32_t left, std::int32_t right) {
    return static_cast<std::int32_t>(std::int64_t{left} + right);
}

constexpr std::int32_t wrappedDifference(std::int32_t left, std::int32_t right) {
    return static_cast<std::int32_t>(std::int64_t{left} - right);
}

constexpr std::int32_t wrappedProduct(std::int32_t left, std::int32_t right) {
    return static_cast<std::int32_t>(std::int64_t{left} * right);
}

// Angles are in radians in transforms, also where a description gives a transform. The descriptions of particles,
// skeletons, composites and progress indicators have them in degrees.
constexpr double toRadians(double degrees) {
    return degrees * std::numbers::pi / 180;
}

} // namespace quintfell
