#pragma once

#include <cstdint>
#include <string_view>

namespace quintfell {

// How a picture is mixed with the pixels below it.
enum class BlendMode : std::uint8_t {
    AUTO = 0, // the parent's mode
    NONE = 1,
    NORMAL = 2,
    ADD = 3,
    MULTIPLY = 4,
    SCREEN = 5,
    ERASE = 6,
    MASK = 7, // keeps the pixels below only where the picture is opaque; for masked nodes, has no name in descriptions
};

std::string_view toString(BlendMode mode);

// Returns AUTO for an unknown name.
BlendMode blendModeFromString(std::string_view name);

} // namespace quintfell
