#pragma once

#include "servermodel/item_timer.h"
#include "ui/link/ui_data.h"

#include <optional>

namespace quintfell {

// Returns the data that shows an item's timer in a "link/timer".
inline UITimerUpdateRequest timerRequest(const std::optional<ItemTimer>& timer) {
    if (!timer)
        return {};
    return {timer->endTime, timer->duration, timer->timeContext.get()};
}

} // namespace quintfell
