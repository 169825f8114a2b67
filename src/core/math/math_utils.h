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

// Like interpolate(), but returns exactly `to` at phase 1, without a rounding error.
inline double sew(double phase, double from, double to) {
    return phase * to + (1 - phase) * from;
}

// Returns the phase at which interpolate() returns the value.
inline double deinterpolate(double value, double from, double to) {
    return (value - from) / (to - from);
}

// Returns min for a value below min, or else max for a value above max. Unlike std::clamp it also accepts NaN and a min
// above max.
template <class Number>
Number trimNumber(Number value, std::type_identity_t<Number> min, std::type_identity_t<Number> max) {
    return value < min ? min : value > max ? max : value;
}

// Like trimNumber(), but returns the middle if min is above max.
inline double trimNumberEx(double value, double min, double max) {
    return max < min ? (min + max) / 2 : trimNumber(value, min, max);
}

// Limits the value to the range from -size to size. Returns 0 for a negative size.
template <class Number>
Number trimAbs(Number value, std::type_identity_t<Number> size) {
    return size < 0 ? 0 : trimNumber(value, -size, size);
}

inline double trimInterpolate(double phase, double from, double to) {
    return interpolate(trimNumber(phase, 0, 1), from, to);
}

// Returns `from` up to the left end, `to` from the right end on, and interpolates between them.
inline double numberEx(double x, double left, double right, double from, double to) {
    if (x < left)
        return from;
    return x < right ? interpolate(deinterpolate(x, left, right), from, to) : to;
}

// For scrolling beyond the ends of a range. A value outside is pulled back, the stronger the further it is outside, and
// it never gets further out than the limit. The force tells how easily it leaves the range at first.
double elasticTrimNumber(double value, double min, double max, double limit, double force = 0.4);

// Returns the value that the timer has reached on the way from one value to the other. If it wasn't started, that is
// `to`.
double easing(const Easing& equation, const BasePhaseTimer& timer, double from, double to);

inline constexpr double EPS = 1e-7;
bool eqWithEps(double left, double right, double tolerance = EPS);

// Divides and rounds up, for numbers that aren't negative. Returns 0 for a denominator of 0.
int divCeil(int numerator, int denominator);

// Returns the nearest multiple of the step, or the upper one of two that are equally near. A step of 0 changes nothing.
double roundBy(double value, double step);

inline double dotProduct(Point left, Point right) {
    return left.x * right.x + left.y * right.y;
}

using std::log2;
inline double pow2(double exponent) {
    return std::exp2(exponent);
}

// Returns a random whole number that is at least min and below max, for whole bounds that aren't negative.
double randomInt(double min, double max);

// Returns progress / total, or `otherwise` if the total is 0.
inline double safePhase(int progress, int total, double otherwise) {
    return total == 0 ? otherwise : static_cast<double>(progress) / total;
}

} // namespace MathUtils

} // namespace quintfell
