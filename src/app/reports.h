#pragma once

#include "core/events/subscription.h"
#include "core/reports/error_handler.h"
#include "core/reports/funnel.h"

#include <string>

namespace quintfell {

class Application;
class ILoggerSink;

// Carries the errors, reports and analytics events of the whole program to the web service. While its methods are not
// known they all wait, and an error is then neither logged nor acted on; only the terminal hears of it at once.
class Reports {
public:
    static constexpr int LOG_FIRST_LINES_TO_SEND = 56;
    static constexpr int LOG_LAST_LINES_TO_SEND = 200;

    Reports(Application& application, ILoggerSink& terminal) : m_application(application), m_terminal(terminal) {}

    void start();
    void close();

    void sendConsoleLog(int firstLines, int lastLines) const;

private:
    // Of each level one web report is sent in a run, and none below what was sent.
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
