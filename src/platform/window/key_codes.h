#pragma once

#include "platform/window/keystroke.h"

namespace quintfell {

// Between the key codes of the window system and ours. The system's code says what a key writes in the player's layout,
// its place where it lies on any keyboard.
Key keyOfSystem(std::int32_t code, std::int32_t place);
std::int32_t systemCodeOf(Key key);

} // namespace quintfell
