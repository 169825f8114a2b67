#pragma once

namespace quintfell {

// The number of game frames in a second. Everything that moves makes one step in each frame.
inline constexpr int FPS = 30;

} // namespace quintfell
