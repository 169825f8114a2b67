/*
 * Converts blend modes to their names and back, with AUTO as the fallback in both directions.
 */
#include "graphics/blend_mode.h"

#include <algorithm>
#include <array>

namespace quintfell {

// A name's position is the value of its mode. MASK is 7 and lies past the end, so toString()
// returns "auto" for it.
static constexpr std::array<std::string_view, 7> NAMES = {"auto",     "none",   "normal", "add",
                                                          "multiply", "screen", "erase"};

std::string_view toString(BlendMode mode) {
    const auto index = static_cast<std::size_t>(mode);
    return index < NAMES.size() ? NAMES[index] : NAMES[0];
}

BlendMode blendModeFromString(std::string_view name) {
    const auto found = std::find(NAMES.begin(), NAMES.end(), name);
    return found == NAMES.end() ? BlendMode::AUTO : static_cast<BlendMode>(found - NAMES.begin());
}

} // namespace quintfell
