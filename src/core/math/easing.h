#pragma once

#include <functional>
#include <string_view>

namespace quintfell {

class Archive;

// Returns the value after the elapsed part of the duration, on the way from `start` to `start + change`.
using Easing = std::function<double(double elapsed, double start, double change, double duration)>;

// Returns the easing equation with this name, or `otherwise` for an empty or unknown name; an unknown one is logged.
// The names are "easeNone", and "easeIn", "easeOut", "easeInOut" or "easeOutIn" followed by Sine, Quad, Cubic, Quart,
// Quint, Expo, Circ, Back, Elastic or Bounce.
Easing getEasingOrElse(std::string_view name, Easing otherwise);

// Returns the equation that the description names under the key.
Easing readEasing(const Archive& archive, std::string_view key, Easing otherwise);

} // namespace quintfell
