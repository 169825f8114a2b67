#pragma once

#include "core/timers/time_context.h"

#include <cstdint>
#include <optional>

namespace quintfell {

// The client's estimate of a clock of the server. It approaches the server's time gradually and never runs backwards,
// so that timers don't jump. It is 0 until the server has sent its time.
class TimeInterpolator final : public ITimeContext {
public:
    // The time stamp is the message's time of arrival on the client's clock.
    void applyServerTime(std::uint64_t serverTime, std::int64_t messageTimestamp);
    void tick();

    double currentTime() const override { return m_localTime; }

private:
    double m_serverTimer = 0;
    double m_localTime = 0;
    std::optional<std::int64_t> m_lastTick;
};

} // namespace quintfell
