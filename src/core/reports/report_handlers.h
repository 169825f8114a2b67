#pragma once

#include "core/reports/analytics_event.h"

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// Reports and events for the web service. They wait until the application installs a handler that sends them, which is
// only possible after the log-on. Installing an empty handler makes them wait again.

// Sends texts for the developers.
class WebReportLogHandler {
public:
    static void setupHandler(std::function<void(const std::string& text)> handler);

    // Sends the type, a line break and the message as one text.
    static void sendReport(std::string_view type, std::string_view message);
};

// Sends reports about this player. The type names the event, such as "ConnectionLost".
class BackendUserLogHandler {
public:
    struct Report {
        std::string type;
        std::string message;
    };

    static void setupHandler(std::function<void(const Report&)> handler);
    static void sendReport(std::string_view type, std::string_view message);
};

class GameAnalyticsHandler {
public:
    static void setupHandler(std::function<void(const AnalyticsEvent&)> handler);
    static void sendEvent(AnalyticsEvent event);
};

} // namespace quintfell
