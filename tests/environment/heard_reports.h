#pragma once

#include "core/reports/error_handler.h"
#include "core/reports/report_handlers.h"
#include "core/text/concat.h"

#include <string>
#include <vector>

namespace quintfell {

// Collects the errors, reports and analytics events that are raised during its lifetime.
struct HeardReports {
    HeardReports() {
        ErrorHandler::setupErrorHandler([this](const auto& report) { errors.push_back(report.text); });
        WebReportLogHandler::setupHandler([this](const std::string& text) { web.push_back(text); });
        BackendUserLogHandler::setupHandler(
            [this](const auto& report) { backend.push_back(concat(report.type, " ", report.message)); });
        GameAnalyticsHandler::setupHandler([this](const AnalyticsEvent& event) {
            const Value& value = event.data()["value"];
            analytics.push_back(event.data()["eventId"].text() + (value.isNone() ? "" : " " + value.toText()));
        });
        errors = web = backend = analytics = {}; // drops earlier reports, which arrived when the handlers were set
    }
    HeardReports(const HeardReports&) = delete;
    HeardReports& operator=(const HeardReports&) = delete;

    ~HeardReports() {
        ErrorHandler::setupErrorHandler(nullptr);
        WebReportLogHandler::setupHandler(nullptr);
        BackendUserLogHandler::setupHandler(nullptr);
        GameAnalyticsHandler::setupHandler(nullptr);
    }

    std::vector<std::string> errors;
    std::vector<std::string> web;
    std::vector<std::string> backend;
    std::vector<std::string> analytics;
};

} // namespace quintfell
