#pragma once

#include <cstdint>
#include <string_view>

namespace quintfell {

// How a picture mixes with what lies beneath it.
enum class BlendMode : std::uint8_t {
    AUTO = 0, // as the parent
    NONE = 1,
    NORMAL = 2,
    ADD = 3,
    MULTIPLY = 4,
    SCREEN = 5,
    ERASE = 6,
    MASK = 7, // keeps what is there only where the picture is opaque; used by masked nodes, descriptions can't name it
};

std::string_view toString(BlendMode mode);

// An unknown name gives AUTO.
BlendMode blendModeFromString(std::string_view name);

} // namespace quintfell
