#include "environment/tracking/google_analytics_handler.h"

#include "core/reports/error_handler.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "platform/services/web_analytics.h"

namespace quintfell {

GoogleAnalyticsHandler& GoogleAnalyticsHandler::instance() {
    static WebAnalytics service;
    static GoogleAnalyticsHandler handler(service);
    return handler;
}

GoogleAnalyticsHandler::GoogleAnalyticsHandler(WebAnalytics& service)
    : m_service(service), m_enabled(!service.defaultTrackingId.value_or("").empty()) {
    if (!service.defaultTrackingId)
        ErrorHandler::nonFatalError({.message = "No tracking id"},
                                    "[GoogleAnalyticsHandler] error getting default tracking id", false);
}

void GoogleAnalyticsHandler::trackEventTAG(std::string_view category, std::string_view action, std::string_view label) {
    if (m_enabled && !category.empty() && !action.empty())
        m_service.hits.add(concat("event ", category, " ", action, label.empty() ? "" : " ", label));
}

void GoogleAnalyticsHandler::trackScreen(std::string_view name) {
    if (m_enabled && !name.empty())
        m_service.hits.add(concat("screen ", name));
}

void GoogleAnalyticsHandler::trackTimerStart(const std::string& category) {
    if (!m_enabled || category.empty())
        return;
    trackTimerStop(category, "INTERRUPTED");
    m_timings[category] = Clock::now();
}

void GoogleAnalyticsHandler::trackTimerStop(const std::string& category, std::string_view name) {
    if (const auto timing = m_timings.extract(category))
        m_service.hits.add(concat("timing ", category, " ", Clock::now() - timing.mapped(), " ", name));
}

} // namespace quintfell
