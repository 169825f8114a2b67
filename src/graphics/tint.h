#pragma once

#include "core/math/geometry.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// A colour with its opacity, in parts of 1: the form in which colours are mixed and multiplied before they are drawn.
struct Tint {
    float red = 1;
    float green = 1;
    float blue = 1;
    float alpha = 1;

    static Tint fromColor(Color color, float alpha = 1) {
        const auto part = [color](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
        return {part(16), part(8), part(0), alpha};
    }

    // Without the opacity. Parts below 0 and above 1 are cut.
    Color color() const {
        const auto byte = [](float part) { return static_cast<Color>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
        return byte(red) << 16 | byte(green) << 8 | byte(blue);
    }

    friend Tint operator*(const Tint& left, const Tint& right) {
        return {left.red * right.red, left.green * right.green, left.blue * right.blue, left.alpha * right.alpha};
    }

    friend bool operator==(const Tint&, const Tint&) = default;
};

} // namespace quintfell
