#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace quintfell {

struct WebAnalytics;

// Reports screens, events and durations to the web-analytics service. Does nothing without a tracking id, and nothing
// for an empty category, action or name.
class GoogleAnalyticsHandler {
public:
    static GoogleAnalyticsHandler& instance();

    // An empty tracking id means the service's default.
    explicit GoogleAnalyticsHandler(WebAnalytics& service, std::string trackingId = {});

    WebAnalytics& service() { return m_service; }

    // Stops all reports permanently, except for durations that are being measured.
    void disable() { m_enabled = false; }

    void trackEventTAG(std::string_view category, std::string_view action, std::string_view label = {});
    void trackEventValue(std::string_view category, std::string_view action, std::int32_t value);
    void trackScreen(std::string_view name);
    void trackLogin() { trackEventTAG("PLAYER", "LOG_IN"); }

    // Starts to measure a duration. If one of this category is still running, it is sent as "INTERRUPTED". Only the
    // first stop after a start sends the duration.
    void trackTimerStart(const std::string& category);
    void trackTimerStop(const std::string& category, std::string_view name);

    void purchaseStarted(std::string_view productId);
    void purchaseSucceeded() { trackEventTAG("PURCHASE", "MARKET_PURCHASE_SUCCEEDED"); }
    void purchaseFailed(std::string_view result);

    // The store's information about the advertisement that led to the installation.
    const std::string& getCampaignData() const;

private:
    void send(const std::string& hit);

    WebAnalytics& m_service;
    std::string m_trackingId;
    bool m_enabled;
    std::map<std::string, std::int64_t> m_timings; // the start times by category
};

} // namespace quintfell
