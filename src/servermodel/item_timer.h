#pragma once

#include "core/lifetime/ref.h"
#include "core/timers/time_context.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace quintfell {

// A waiting time of an item, in milliseconds of its location's clock. Only the server ends the wait, also when the time
// is over.
struct ItemTimer {
    bool operator==(const ItemTimer&) const = default;

    double endTime = 0;
    double duration = 0;
    Ref<ITimeContext> timeContext;
    std::shared_ptr<const void> record; // the item's message; a new one may also mean a new price for skipping the wait
};

// Lets the player pay coins to skip a wait. The price is a function because it may fall with time. Both functions keep
// their item alive.
struct TimerBoost {
    std::function<std::int32_t()> priceCoins;
    std::function<void()> boost;
};

} // namespace quintfell
