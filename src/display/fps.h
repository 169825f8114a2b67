#pragma once

namespace quintfell {

// Everything that moves does so in steps of this length, one for each tick.
inline constexpr int FPS = 30;
inline constexpr double TIME_DELTA_BETWEEN_FRAMES = 1.0 / FPS; // seconds

} // namespace quintfell
