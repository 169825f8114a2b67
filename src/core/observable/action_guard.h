#pragma once

#include "core/timers/timers.h"

namespace quintfell {

// Lets an action of the player through once in five seconds, so that a second tap doesn't send the same request again.
// It is reset as soon as the server has answered.
class ActionGuard {
public:
    static constexpr std::int64_t COOLDOWN_MS = 5000;

    // True when the action may go ahead; then the next one has to wait.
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
