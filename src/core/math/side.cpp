/*
 * Matches side names by their exact text and finds the middle of an edge of a rectangle.
 */
#include "core/math/side.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell::Side {

// Returns the matching constant and not the argument, so the result stays valid after the caller's
// text is gone.
std::string_view normalizeName(std::string_view name) {
    for (const std::string_view side : {LEFT, RIGHT, TOP, BOTTOM})
        if (name == side)
            return side;
    return NONE;
}

Point getCenter(const Rectangle& rectangle, std::string_view side) {
    // Each side keeps one coordinate of this centre and replaces the other by its edge.
    const Point middle{rectangle.x + rectangle.width / 2, rectangle.y + rectangle.height / 2};
    if (side == LEFT)
        return {rectangle.x, middle.y};
    if (side == RIGHT)
        return {rectangle.right(), middle.y};
    if (side == TOP)
        return {middle.x, rectangle.y};
    if (side == BOTTOM)
        return {middle.x, rectangle.bottom()};
    Logger::error(concat("[Side][getCenter] unknown side:", side));
    return {rectangle.x, rectangle.y};
}

} // namespace quintfell::Side
