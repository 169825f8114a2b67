#pragma once

#include "core/timers/timers.h"

namespace quintfell {

// Allows an action of the player only once in five seconds, so that a second tap doesn't send the same request again.
// An owner that learns of the server's answer may reset it earlier.
class ActionGuard {
public:
    static constexpr std::int64_t COOLDOWN_MS = 5000;

    // Returns whether the action is allowed now. If it is, the waiting time begins.
    bool check() {
        if (m_cooldown.busy())
            return false;
        m_cooldown.start(COOLDOWN_MS);
        return true;
    }

    void reset() { m_cooldown.stop(); }

private:
    RealTimer m_cooldown;
};

} // namespace quintfell
