#pragma once

#include "core/lifetime/ref.h"
#include "core/timers/time_context.h"

#include <cstdint>
#include <functional>

namespace quintfell {

// A wait of an item, in milliseconds of its location's clock. Only the server ends it, also when its time is up.
struct ItemTimer {
    double endTime = 0;
    double duration = 0;
    Ref<ITimeContext> timeContext;
};

// How a wait is skipped for coins. The price is asked each time, for it may fall as time passes. Both keep their item.
struct TimerBoost {
    std::function<std::int32_t()> priceCoins;
    std::function<void()> boost;
};

} // namespace quintfell
