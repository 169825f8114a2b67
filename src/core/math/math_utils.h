#pragma once

#include "core/math/easing.h"
#include "core/math/geometry.h"

#include <cmath>
#include <type_traits>

namespace quintfell {

class BasePhaseTimer;

namespace MathUtils {

inline double interpolate(double phase, double from, double to) {
    return from + (to - from) * phase;
}

// The same, written so that at phase 1 it is the second value to the last digit.
inline double sew(double phase, double from, double to) {
    return phase * to + (1 - phase) * from;
}

// The phase at which interpolate() gives the value.
inline double deinterpolate(double value, double from, double to) {
    return (value - from) / (to - from);
}

// Below min it is min, else above max it is max; unlike std::clamp it also stands min > max and NaN.
template <class Number>
Number trimNumber(Number value, std::type_identity_t<Number> min, std::type_identity_t<Number> max) {
    return value < min ? min : value > max ? max : value;
}

// The same, but an inverted range counts as its middle.
inline double trimNumberEx(double value, double min, double max) {
    return max < min ? (min + max) / 2 : trimNumber(value, min, max);
}

// To the range from -size to size, and 0 for a negative size.
template <class Number>
Number trimAbs(Number value, std::type_identity_t<Number> size) {
    return size < 0 ? 0 : trimNumber(value, -size, size);
}

inline double trimInterpolate(double phase, double from, double to) {
    return interpolate(trimNumber(phase, 0, 1), from, to);
}

// From one value to another as x goes from left to right, and no further.
inline double numberEx(double x, double left, double right, double from, double to) {
    if (x < left)
        return from;
    return x < right ? interpolate(deinterpolate(x, left, right), from, to) : to;
}

// For scrolling past the ends of a range: the further outside, the less it gives way, and never by more than the limit.
// The force says how easily it gives way at first.
double elasticTrimNumber(double value, double min, double max, double limit, double force = 0.4);

// Where the timer stands on the way between two values.
double easing(const Easing& equation, const BasePhaseTimer& timer, double from, double to);

inline constexpr double EPS = 1e-7;
bool eqWithEps(double left, double right, double tolerance = EPS);

// 0 for a denominator of 0.
int divCeil(int numerator, int denominator);

// The nearest multiple of the step, the upper one when both are as near. Without a step the value itself.
double roundBy(double value, double step);

inline double dotProduct(Point left, Point right) {
    return left.x * right.x + left.y * right.y;
}

using std::log2;
inline double pow2(double exponent) {
    return std::exp2(exponent);
}

// A whole number from min up to, not including, max, by chance.
double randomInt(double min, double max);

// How much of the total is done; the default when there is nothing to do.
inline double safePhase(int progress, int total, double otherwise) {
    return total == 0 ? otherwise : static_cast<double>(progress) / total;
}

} // namespace MathUtils

} // namespace quintfell
