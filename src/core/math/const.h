#pragma once

#include "core/math/geometry.h"
#include "core/serialization/value.h"

#include <cstdint>
#include <numbers>
#include <string>
#include <vector>

namespace quintfell {

// Constants for geometry, and empty values to return where there is nothing.
namespace Const {

inline constexpr double EPS = 1e-14;
inline constexpr double PI = std::numbers::pi;
inline constexpr double PI_12 = PI / 2;
inline constexpr double PI_2 = PI * 2;
inline constexpr double PI_32 = PI * 3 / 2;

inline const std::string EMPTY_STRING;
inline constexpr Rectangle EMPTY_RECT;
inline constexpr Point EMPTY_POINT;
inline const std::vector<std::string> EMPTY_VECTOR_STRING;
inline const std::vector<std::int32_t> EMPTY_VECTOR_INT;
inline const ValueMap EMPTY_OBJECT;

// For functions that require a callback.
inline void NOP() {}

} // namespace Const

} // namespace quintfell
