#pragma once

#include "platform/window/keystroke.h"

namespace quintfell {

// Between the key codes of the window system and ours.
Key keyOfSystem(std::int32_t code);
std::int32_t systemCodeOf(Key key);

} // namespace quintfell
