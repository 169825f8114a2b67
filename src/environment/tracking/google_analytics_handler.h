#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace quintfell {

struct WebAnalytics;

// Tells the web-analytics service of screens, events and how long things took. Without a tracking id it does nothing,
// and so it does for an empty category, action or name.
class GoogleAnalyticsHandler {
public:
    static GoogleAnalyticsHandler& instance();

    explicit GoogleAnalyticsHandler(WebAnalytics& service);

    WebAnalytics& service() { return m_service; }

    void trackEventTAG(std::string_view category, std::string_view action, std::string_view label = {});
    void trackScreen(std::string_view name);
    void trackLogin() { trackEventTAG("PLAYER", "LOG_IN"); }

    // A timing of the category that still runs is sent as "INTERRUPTED". Only the first stop sends one.
    void trackTimerStart(const std::string& category);
    void trackTimerStop(const std::string& category, std::string_view name);

private:
    WebAnalytics& m_service;
    bool m_enabled;
    std::map<std::string, std::int64_t> m_timings; // when each began
};

} // namespace quintfell
