/*
 * Maps the remaining time of a timer to a place on an easing curve. start() picks the moment at
 * which the curve comes closest to the content, so the movement joins the curve midway without a
 * jump.
 */
#include "ui/scroll/eased_way.h"

#include "graphics/caps.h"

#include <cmath>
#include <utility>

namespace quintfell {

EasedWay::EasedWay(Easing easing, int durationMs, double stopThresholdInches)
    : cfg_easing(std::move(easing)),
      cfg_durationMs(durationMs),
      cfg_stopThreshold(stopThresholdInches * Caps::device().screenDpi) {}

void EasedWay::start(double from, double to, double standing) {
    m_from = from;
    m_to = to;
    std::int64_t timeLeft = 0;
    // The search begins with the end of the curve, at time 0. On a linear curve from 0 to 100 in
    // 600 ms, content at 25 gets 450 ms.
    double least = std::abs(to - standing);
    for (std::int64_t tried = 1; tried <= cfg_durationMs; ++tried)
        if (const double distance = std::abs(valueAt(tried) - standing); distance < least) {
            least = distance;
            timeLeft = tried;
        }
    m_timer.start(timeLeft);
}

bool EasedWay::isOverAt(double standing) const {
    return m_timer.finished() || std::abs(standing - m_to) < cfg_stopThreshold;
}

double EasedWay::valueAt(std::int64_t timeLeft) const {
    // The end is exact whatever the curve yields, and a duration of 0 never reaches the curve.
    if (timeLeft == 0)
        return m_to;
    return cfg_easing(static_cast<double>(cfg_durationMs - timeLeft), m_from, m_to - m_from, cfg_durationMs);
}

} // namespace quintfell
