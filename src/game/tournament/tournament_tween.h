#pragma once

#include "core/events/signal.h"

namespace quintfell {

// A number on the tournament's screen that counts towards its target. Each tick takes a part of the remaining way, so
// the number changes fast at first. Only the last step may be smaller than `tickMin`.
class TournamentTween {
public:
    TournamentTween(double value, double tickPercent, double tickMin)
        : m_current(value), m_target(value), m_tickPercent(tickPercent), m_tickMin(tickMin) {}

    double value() const { return m_current; }
    double finalValue() const { return m_target; }
    bool nonEmpty() const { return m_current != m_target; }
    bool playing() const { return m_playing; }

    IObservable& ticked() { return m_tickSignal; }
    IObservable& finished() { return m_finished; }

    // Starts to count. A tween that is at its target already finishes with the next tick.
    void start() { m_playing = true; }
    void update(double target) { m_target = target; }
    void reset(double value);
    void finishAndStop() { reset(m_target); }

    // The caller must keep the tween alive during the call, because an observer of finished() may drop it.
    void tick();

private:
    double m_current;
    double m_target;
    double m_tickPercent;
    double m_tickMin;
    bool m_playing = false;
    Signal m_tickSignal;
    Signal m_finished;
};

} // namespace quintfell
