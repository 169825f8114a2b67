#pragma once

#include "core/math/geometry.h"

#include <string_view>

namespace quintfell {

// The sides of a rectangle go by the names that descriptions give them, such as the one on which a hint stands beside
// its target.
namespace Side {

inline constexpr std::string_view NONE = "none";
inline constexpr std::string_view LEFT = "left";
inline constexpr std::string_view RIGHT = "right";
inline constexpr std::string_view TOP = "top";
inline constexpr std::string_view BOTTOM = "bottom";

// Whatever names no side is "none".
std::string_view normalizeName(std::string_view name);

// The middle of the side. For none it is the corner at x and y, and that is logged.
Point getCenter(const Rectangle& rectangle, std::string_view side);

} // namespace Side

} // namespace quintfell
