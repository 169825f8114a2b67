/*
 * Holds the numeric helpers that need more than a line or depend on timers, random numbers or the
 * wrapping integer conversion.
 */
#include "core/math/math_utils.h"

#include "core/math/numbers.h"
#include "core/random/random.h"
#include "core/timers/timers.h"

#include <algorithm>
#include <cmath>

namespace quintfell::MathUtils {

double elasticTrimNumber(double value, double min, double max, double limit, double force) {
    // A reversed range shrinks to its middle, and the limit loses half of the gap. With min 100,
    // max 0 and limit 80, the middle is 50 and the limit 30.
    if (max < min) {
        const double middle = (min + max) / 2;
        return elasticTrimNumber(value, middle, middle, std::max(0.0, limit - (min - middle)), force);
    }
    const auto overshoot = [&](double distance) {
        if (force <= 0)
            return 0.0;
        // The pull grows with the distance. With force 0.4, limit 100 and distance 125, the phase
        // is 0.5 and the overshoot 50 + (100 - 50) * 0.5 = 75.
        const double phase = distance * force / limit;
        return limit > 0 && phase < 1 ? interpolate(phase, force * distance, limit) : limit;
    };
    if (value < min)
        return min - overshoot(min - value);
    return value > max ? max + overshoot(value - max) : value;
}

double easing(const Easing& equation, const BasePhaseTimer& timer, double from, double to) {
    const auto total = static_cast<double>(timer.total());
    return equation(total - static_cast<double>(timer.timeRest()), from, to - from, total);
}

bool eqWithEps(double left, double right, double tolerance) {
    return std::abs(left - right) < tolerance;
}

int divCeil(int numerator, int denominator) {
    // The sum is formed as a double, so it can't overflow an int.
    return denominator == 0 ? 0 : toInt32((static_cast<double>(numerator) + denominator - 1) / denominator);
}

double roundBy(double value, double step) {
    return step == 0 ? value : std::floor(value / step + 0.5) * step;
}

double randomInt(double min, double max) {
    return std::trunc(RandomUtils::numberRange(min, max));
}

} // namespace quintfell::MathUtils
