#pragma once

#include "core/timers/fps.h"

namespace quintfell {

inline constexpr double TIME_DELTA_BETWEEN_FRAMES = 1.0 / FPS; // seconds

} // namespace quintfell
