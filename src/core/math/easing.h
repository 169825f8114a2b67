#pragma once

#include <functional>
#include <string_view>

namespace quintfell {

class Archive;

// The value after some of the duration, on the way from start to start + change.
using Easing = std::function<double(double elapsed, double start, double change, double duration)>;

// The common easing equations by name: "easeNone", and "easeIn", "easeOut", "easeInOut" or "easeOutIn" followed by
// Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic or Bounce. An unknown name is logged; an empty one is not.
Easing getEasingOrElse(std::string_view name, Easing otherwise);

// The equation that the description names under the key.
Easing readEasing(const Archive& archive, std::string_view key, Easing otherwise);

} // namespace quintfell
