#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace quintfell {

struct Point {
    double x = 0;
    double y = 0;

    double length() const { return std::hypot(x, y); }

    friend Point operator+(Point left, Point right) { return {left.x + right.x, left.y + right.y}; }
    friend Point operator-(Point left, Point right) { return {left.x - right.x, left.y - right.y}; }
    friend Point operator*(Point point, double factor) { return {point.x * factor, point.y * factor}; }
    friend bool operator==(const Point&, const Point&) = default;
};

struct Size {
    double width = 0;
    double height = 0;

    friend bool operator==(const Size&, const Size&) = default;
};

struct Rectangle {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool empty() const { return width <= 0 || height <= 0; }

    // The left and top edges belong to the rectangle, the right and bottom edges don't.
    bool contains(Point point) const { return point.x >= x && point.x < right() && point.y >= y && point.y < bottom(); }

    // Returns the smallest rectangle around both. An empty rectangle is ignored.
    Rectangle united(const Rectangle& other) const {
        if (empty())
            return other;
        if (other.empty())
            return *this;
        const double left = std::min(x, other.x);
        const double top = std::min(y, other.y);
        return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
    }

    Rectangle intersection(const Rectangle& other) const {
        const double left = std::max(x, other.x);
        const double top = std::max(y, other.y);
        return {left, top, std::max(0.0, std::min(right(), other.right()) - left),
                std::max(0.0, std::min(bottom(), other.bottom()) - top)};
    }

    friend bool operator==(const Rectangle&, const Rectangle&) = default;
};

// A colour as 0xRRGGBB. Tinting multiplies colours, so white leaves a picture unchanged.
using Color = std::uint32_t;
inline constexpr Color WHITE = 0xFFFFFF;

} // namespace quintfell
