#pragma once

#include "core/math/geometry.h"

#include <string_view>

namespace quintfell {

// The sides of a rectangle, by their names in descriptions. For example, a hint stands on one side of its target.
namespace Side {

inline constexpr std::string_view NONE = "none";
inline constexpr std::string_view LEFT = "left";
inline constexpr std::string_view RIGHT = "right";
inline constexpr std::string_view TOP = "top";
inline constexpr std::string_view BOTTOM = "bottom";

// Returns "none" for any text that names no side.
std::string_view normalizeName(std::string_view name);

// Returns the middle of the side. For "none" it returns the corner at x and y and logs that.
Point getCenter(const Rectangle& rectangle, std::string_view side);

} // namespace Side

} // namespace quintfell
