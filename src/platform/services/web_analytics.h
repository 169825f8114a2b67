#pragma once

#include "platform/services/call_record.h"

#include <map>
#include <optional>
#include <string>

namespace quintfell {

// The phone's web-analytics service, on a desktop: it records what it is given and sends nothing.
struct WebAnalytics {
    // None when it can't be read.
    std::optional<std::string> defaultTrackingId = "desktop";

    // Which advertisement led to the installation.
    std::string installReferrer;

    // What was told under each tracking id: "event CATEGORY ACTION [LABEL or VALUE]", "screen NAME" and
    // "timing CATEGORY MILLISECONDS NAME".
    std::map<std::string, CallRecord> hits;
};

} // namespace quintfell
