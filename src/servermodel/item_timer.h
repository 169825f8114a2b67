#pragma once

#include "core/lifetime/ref.h"
#include "core/timers/time_context.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace quintfell {

// A wait of an item, in milliseconds of its location's clock. Only the server ends it, also when its time is up.
struct ItemTimer {
    bool operator==(const ItemTimer&) const = default;

    double endTime = 0;
    double duration = 0;
    Ref<ITimeContext> timeContext;
    std::shared_ptr<const void> record; // what the server sent; the price to skip the wait may have changed with it
};

// How a wait is skipped for coins. The price is asked each time, for it may fall as time passes. Both keep their item.
struct TimerBoost {
    std::function<std::int32_t()> priceCoins;
    std::function<void()> boost;
};

} // namespace quintfell
