/*
 * Splits a matrix into position, scale and one angle per axis; equal angles are shown as a
 * rotation, different ones as a skew.
 */
#include "graphics/debug_info.h"

#include "core/text/concat.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <numbers>

namespace quintfell {

static std::string twoDecimals(double number) {
    // The largest double has 309 digits before the point, which fit in here with a sign, two
    // decimals and the final zero.
    std::array<char, 330> text{};
    // Replaces -0.0 by 0, because it would be printed as "-0.00".
    std::snprintf(text.data(), text.size(), "%.2f", number == 0 ? 0 : number);
    return text.data();
}

static double angleOf(double opposite, double adjacent) {
    // 0 / 0 is NaN and counts as angle 0. atan() covers only half a turn, so a rotation by 180
    // degrees comes out as angle 0 with negative scales.
    const double angle = std::atan(opposite / adjacent);
    return std::isnan(angle) ? 0 : angle;
}

// Computes the scale from the longer of the two sides, which is more exact.
static double scaleOf(double opposite, double adjacent, double angle) {
    return std::abs(angle) < std::numbers::pi / 4 ? adjacent / std::cos(angle) : opposite / std::sin(angle);
}

std::string decompose(const Matrix& matrix) {
    const double skewX = angleOf(-matrix.c, matrix.d);
    const double skewY = angleOf(matrix.b, matrix.a);
    const std::string placed = concat("T(", twoDecimals(matrix.tx), ", ", twoDecimals(matrix.ty), ") S(",
                                      twoDecimals(scaleOf(matrix.b, matrix.a, skewY)), ", ",
                                      twoDecimals(scaleOf(-matrix.c, matrix.d, skewX)), ")");
    if (std::abs(skewX - skewY) < 0.0001)
        return concat(placed, " Rot = ", twoDecimals(skewX * 180 / std::numbers::pi), " deg");
    return concat(placed, "Skew(", twoDecimals(skewX), ", ", twoDecimals(skewY), ")");
}

} // namespace quintfell
