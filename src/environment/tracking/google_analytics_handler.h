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

    // Without a tracking id of its own it has the service's.
    explicit GoogleAnalyticsHandler(WebAnalytics& service, std::string trackingId = {});

    WebAnalytics& service() { return m_service; }

    // For good. Timings that run are still sent.
    void disable() { m_enabled = false; }

    void trackEventTAG(std::string_view category, std::string_view action, std::string_view label = {});
    void trackEventValue(std::string_view category, std::string_view action, std::int32_t value);
    void trackScreen(std::string_view name);
    void trackLogin() { trackEventTAG("PLAYER", "LOG_IN"); }

    // A timing of the category that still runs is sent as "INTERRUPTED". Only the first stop sends one.
    void trackTimerStart(const std::string& category);
    void trackTimerStop(const std::string& category, std::string_view name);

    void purchaseStarted(std::string_view productId);
    void purchaseSucceeded() { trackEventTAG("PURCHASE", "MARKET_PURCHASE_SUCCEEDED"); }
    void purchaseFailed(std::string_view result);

    // Which advertisement led to the installation, as the store tells it.
    const std::string& getCampaignData() const;

private:
    void send(const std::string& hit);

    WebAnalytics& m_service;
    std::string m_trackingId;
    bool m_enabled;
    std::map<std::string, std::int64_t> m_timings; // when each began
};

} // namespace quintfell
