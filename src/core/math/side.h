#pragma once

#include "core/math/geometry.h"

#include <string_view>

namespace quintfell {

// A side of a rectangle, such as the one on which a hint stands beside its target.
enum class Side { NONE, LEFT, RIGHT, TOP, BOTTOM };

// From "left", "right", "top" or "bottom"; anything else is no side.
inline Side sideFromName(std::string_view name) {
    return name == "left"     ? Side::LEFT
           : name == "right"  ? Side::RIGHT
           : name == "top"    ? Side::TOP
           : name == "bottom" ? Side::BOTTOM
                              : Side::NONE;
}

// The middle of the side; the corner at x and y for none.
inline Point getCenter(const Rectangle& rectangle, Side side) {
    const double middleX = rectangle.x + rectangle.width / 2;
    const double middleY = rectangle.y + rectangle.height / 2;
    switch (side) {
    case Side::LEFT:
        return {rectangle.x, middleY};
    case Side::RIGHT:
        return {rectangle.right(), middleY};
    case Side::TOP:
        return {middleX, rectangle.y};
    case Side::BOTTOM:
        return {middleX, rectangle.bottom()};
    default:
        return {rectangle.x, rectangle.y};
    }
}

} // namespace quintfell
