#pragma once

#include "core/reports/analytics_event.h"

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// Reports and events for the web service. Like errors they wait until the application installs the handler that sends
// them, which it can do only after the log-on, and again after it removed the handler (installed none).

// Texts for the developers.
class WebReportLogHandler {
public:
    static void setupHandler(std::function<void(const std::string& text)> handler);

    // The handler gets one text: the type, a line break and the message.
    static void sendReport(std::string_view type, std::string_view message);
};

// Lines for the player's own log at the service, kept apart by type.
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
