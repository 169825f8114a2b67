#pragma once

#include "core/math/geometry.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// A colour with opacity, each part from 0 to 1. Colours are mixed and multiplied in this form.
struct Tint {
    float red = 1;
    float green = 1;
    float blue = 1;
    float alpha = 1;

    static Tint fromColor(Color color, float alpha = 1) {
        const auto part = [color](int shift) { return static_cast<float>(color >> shift & 0xFF) / 255; };
        return {part(16), part(8), part(0), alpha};
    }

    // Returns the colour without the opacity. Values outside 0 to 1 are clamped.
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
