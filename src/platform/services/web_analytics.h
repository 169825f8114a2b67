#pragma once

#include "platform/services/call_record.h"

#include <optional>
#include <string>

namespace quintfell {

// The phone's web-analytics service, on a desktop: it records what it is given and sends nothing.
struct WebAnalytics {
    // None when it can't be read.
    std::optional<std::string> defaultTrackingId = "desktop";

    // "event CATEGORY ACTION [LABEL]", "screen NAME" and "timing CATEGORY MILLISECONDS NAME".
    CallRecord hits;
};

} // namespace quintfell
