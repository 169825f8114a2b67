#pragma once

#include "core/events/subscription.h"
#include "core/reports/error_handler.h"
#include "core/reports/funnel.h"

#include <string>

namespace quintfell {

class Application;
class ILoggerSink;

// Sends the errors, reports and analytics events of the whole program to the web service. They all wait until the
// service's methods are known. Until then an error is only printed to the terminal, and doesn't open the error screen.
class Reports {
public:
    static constexpr int LOG_FIRST_LINES_TO_SEND = 56;
    static constexpr int LOG_LAST_LINES_TO_SEND = 200;

    Reports(Application& application, ILoggerSink& terminal) : m_application(application), m_terminal(terminal) {}

    void start();
    void close();

    void sendConsoleLog(int firstLines, int lastLines) const;

private:
    // In each run, at most one error of a level is sent to the web service, and none of a lower level after that.
    enum Level { NO_REPORT_LEVEL, NON_FATAL_REPORT_LEVEL, FATAL_REPORT_LEVEL };

    void validateReportHandlers();
    void installHandlers();
    void removeHandlers();
    void onErrorHandler(const ErrorHandler::Report& error);
    std::string consoleLog(int firstLines, int lastLines) const;

    Application& m_application;
    ILoggerSink& m_terminal;
    Funnel<ErrorHandler::Report> m_errors;
    Level m_reportSent = NO_REPORT_LEVEL;
    Subscription m_apiObserver;
};

} // namespace quintfell
