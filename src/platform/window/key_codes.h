#pragma once

#include "platform/window/keystroke.h"

namespace quintfell {

// Converts between the key codes of the window system and ours. The system's code is the key's character in the
// player's layout, and `place` is its position on any keyboard.
Key keyOfSystem(std::int32_t code, std::int32_t place);
std::int32_t systemCodeOf(Key key);

} // namespace quintfell
