#pragma once

#include "platform/services/call_record.h"

#include <map>
#include <optional>
#include <string>

namespace quintfell {

// The stand-in for the phone's web-analytics service. It only records its calls.
struct WebAnalytics {
    // Empty if it can't be read.
    std::optional<std::string> defaultTrackingId = "desktop";

    // The advertisement that led to the installation.
    std::string installReferrer;

    // The recorded calls for each tracking id: "event CATEGORY ACTION [LABEL or VALUE]", "screen NAME" and "timing
    // CATEGORY MILLISECONDS NAME".
    std::map<std::string, CallRecord> hits;
};

} // namespace quintfell
