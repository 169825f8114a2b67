#pragma once

#include "core/math/easing.h"
#include "core/timers/timers.h"

namespace quintfell {

// The last stretch of a coast along one axis: a curve in time that ends at a place that is known beforehand.
class EasedWay {
public:
    EasedWay(Easing easing, int durationMs, double stopThresholdInches);

    // The content joins the curve at the point nearest to where it stands.
    void start(double from, double to, double standing);

    double value() const { return valueAt(m_timer.timeRest()); }
    double target() const { return m_to; }
    int durationMs() const { return cfg_durationMs; }

    // The time is up, or what remains of the way can't be seen.
    bool isOverAt(double standing) const;

private:
    double valueAt(std::int64_t timeLeft) const;

    Easing cfg_easing;
    int cfg_durationMs;
    double cfg_stopThreshold;
    double m_from = 0;
    double m_to = 0;
    RealTimer m_timer;
};

} // namespace quintfell
