/*
 * Gives each kind of report a funnel of its own, chosen by the report's type. The installing and
 * the sending function of a class must name the same type, or its reports would never reach its
 * handler.
 */
#include "core/reports/report_handlers.h"

#include "core/reports/funnel.h"
#include "core/text/concat.h"

namespace quintfell {

namespace {

// Returns the funnel for this kind of report.
template <class Report>
Funnel<Report>& funnel() {
    // There is one object per type, so another class that used std::string would share the queue
    // of the web reports.
    static Funnel<Report> reports;
    return reports;
}

} // namespace

void WebReportLogHandler::setupHandler(std::function<void(const std::string&)> handler) {
    funnel<std::string>().setupHandler(std::move(handler));
}

void WebReportLogHandler::sendReport(std::string_view type, std::string_view message) {
    funnel<std::string>().send(concat(type, "\n", message));
}

void BackendUserLogHandler::setupHandler(std::function<void(const Report&)> handler) {
    funnel<Report>().setupHandler(std::move(handler));
}

void BackendUserLogHandler::sendReport(std::string_view type, std::string_view message) {
    // Copies the views, because the report may wait longer than the caller's text exists.
    funnel<Report>().send({std::string(type), std::string(message)});
}

void GameAnalyticsHandler::setupHandler(std::function<void(const AnalyticsEvent&)> handler) {
    funnel<AnalyticsEvent>().setupHandler(std::move(handler));
}

void GameAnalyticsHandler::sendEvent(AnalyticsEvent event) {
    funnel<AnalyticsEvent>().send(std::move(event));
}

} // namespace quintfell
