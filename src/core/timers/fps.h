#pragma once

namespace quintfell {

// Frames of the game in a second. Whatever moves makes one step in each.
inline constexpr int FPS = 30;

} // namespace quintfell
