#pragma once

#include "core/timers/time_context.h"

#include <cstdint>
#include <optional>

namespace quintfell {

// A clock of the server as the player sees it: it creeps toward what the server says and never runs backwards, so that
// timers don't jump. It stands at 0 until the server has told the time.
class TimeInterpolator final : public ITimeContext {
public:
    // The time stamp says, by the client's clock, when the message arrived.
    void applyServerTime(std::uint64_t serverTime, std::int64_t messageTimestamp);
    void tick();

    double currentTime() const override { return m_localTime; }

private:
    double m_serverTimer = 0;
    double m_localTime = 0;
    std::optional<std::int64_t> m_lastTick;
};

} // namespace quintfell
