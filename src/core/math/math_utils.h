#pragma once

#include "core/math/easing.h"
#include "core/math/geometry.h"

#include <type_traits>

namespace quintfell {

namespace MathUtils {

inline double interpolate(double phase, double from, double to) {
    return from + (to - from) * phase;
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

// For scrolling past the ends of a range: the further outside, the less it gives way, and never by more than the limit.
// The force says how easily it gives way at first.
double elasticTrimNumber(double value, double min, double max, double limit, double force = 0.4);

bool eqWithEps(double left, double right, double tolerance = 1e-7);

// 0 for a denominator of 0.
int divCeil(int numerator, int denominator);

// The nearest multiple of the step, the upper one when both are as near. Without a step the value itself.
double roundBy(double value, double step);

} // namespace MathUtils

} // namespace quintfell
