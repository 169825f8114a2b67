/*
 * Writes screens, events and durations as lines of text and adds them to the service's hits under
 * the tracking id. The constructor settles that id, and without one m_enabled stays false, which
 * stops new events, screens and timers. A timer's start time waits in m_timings until the stop
 * takes it out and sends the difference.
 */
#include "environment/tracking/google_analytics_handler.h"

#include "core/reports/error_handler.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "platform/services/web_analytics.h"

namespace quintfell {

// The service is declared first because the handler keeps a reference to it. Static objects are
// destroyed in reverse order, so the service outlives the handler.
GoogleAnalyticsHandler& GoogleAnalyticsHandler::instance() {
    static WebAnalytics service;
    static GoogleAnalyticsHandler handler(service);
    return handler;
}

GoogleAnalyticsHandler::GoogleAnalyticsHandler(WebAnalytics& service, std::string trackingId)
    : m_service(service), m_trackingId(std::move(trackingId)) {
    if (m_trackingId.empty() && service.defaultTrackingId)
        m_trackingId = *service.defaultTrackingId;
    else if (m_trackingId.empty())
        ErrorHandler::nonFatalError({.message = "No tracking id"},
                                    "[GoogleAnalyticsHandler] error getting default tracking id", false);
    // Tests the final id, so that a default which is itself empty also turns the reports off.
    m_enabled = !m_trackingId.empty();
}

void GoogleAnalyticsHandler::trackEventTAG(std::string_view category, std::string_view action, std::string_view label) {
    if (m_enabled && !category.empty() && !action.empty())
        send(concat("event ", category, " ", action, label.empty() ? "" : " ", label));
}

// The number becomes the label, so 0 is sent as "0" and isn't dropped as an empty label.
void GoogleAnalyticsHandler::trackEventValue(std::string_view category, std::string_view action, std::int32_t value) {
    trackEventTAG(category, action, std::to_string(value));
}

void GoogleAnalyticsHandler::trackScreen(std::string_view name) {
    if (m_enabled && !name.empty())
        send(concat("screen ", name));
}

void GoogleAnalyticsHandler::trackTimerStart(const std::string& category) {
    if (!m_enabled || category.empty())
        return;
    // Must come before the assignment, which would overwrite the start time of a running
    // measurement. If none is running, this sends nothing.
    trackTimerStop(category, "INTERRUPTED");
    m_timings[category] = Clock::now();
}

void GoogleAnalyticsHandler::trackTimerStop(const std::string& category, std::string_view name) {
    // Extracting removes the entry, so a second stop finds nothing. A start at 1000 and a stop at
    // 3500 send 2500.
    if (const auto timing = m_timings.extract(category))
        send(concat("timing ", category, " ", Clock::now() - timing.mapped(), " ", name));
}

void GoogleAnalyticsHandler::purchaseStarted(std::string_view productId) {
    trackEventTAG("PURCHASE", "MARKET_PURCHASE_STARTED", productId);
}

void GoogleAnalyticsHandler::purchaseFailed(std::string_view result) {
    trackEventTAG("PURCHASE", "MARKET_PURCHASE_FAILED", concat("result_id=", result));
}

const std::string& GoogleAnalyticsHandler::getCampaignData() const {
    return m_service.installReferrer;
}

void GoogleAnalyticsHandler::send(const std::string& hit) {
    m_service.hits[m_trackingId].add(hit);
}

} // namespace quintfell
