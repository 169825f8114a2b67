#pragma once

#include "core/math/easing.h"
#include "core/timers/timers.h"

namespace quintfell {

// A movement along one axis to a known end, on a curve over time: back into the range, or on to a page.
class EasedWay {
public:
    EasedWay(Easing easing, int durationMs, double stopThresholdInches);

    // Starts the movement. The content begins at the point of the curve that is nearest to its current place.
    void start(double from, double to, double standing);

    double value() const { return valueAt(m_timer.timeRest()); }
    double target() const { return m_to; }
    int durationMs() const { return cfg_durationMs; }

    // True if the time is over or the remaining distance is too small to see.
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
