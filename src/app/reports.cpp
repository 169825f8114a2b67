#include "app/reports.h"

#include "app/application.h"
#include "core/reports/report_handlers.h"
#include "core/text/concat.h"
#include "core/text/joined.h"

namespace quintfell {

void Reports::start() {
    m_apiObserver = m_application.environment().apiChanged().addObserver([this] { validateReportHandlers(); });
    validateReportHandlers();
    ErrorHandler::setupErrorHandler([this](const ErrorHandler::Report& error) {
        if (!m_application.environment().isApiReady())
            m_terminal.write("[Application][Error before the log-on] " + error.text, MessageLevel::ERROR);
        m_errors.send(error);
    });
}

void Reports::close() {
    m_apiObserver.end();
    removeHandlers();
    ErrorHandler::setupErrorHandler(nullptr);
}

void Reports::validateReportHandlers() {
    m_application.environment().isApiReady() ? installHandlers() : removeHandlers();
}

void Reports::installHandlers() {
    Environment& environment = m_application.environment();
    m_errors.setupHandler([this](const ErrorHandler::Report& error) { onErrorHandler(error); });
    WebReportLogHandler::setupHandler([&](const std::string& text) { environment.sendWebReport(text); });
    BackendUserLogHandler::setupHandler([&](const BackendUserLogHandler::Report& report) {
        environment.sendBackendReport(report.type, report.message, m_application.serverAddress());
    });
    GameAnalyticsHandler::setupHandler([&](const AnalyticsEvent& event) { environment.sendGMAEvent(event); });
}

void Reports::removeHandlers() {
    m_errors.setupHandler(nullptr);
    WebReportLogHandler::setupHandler(nullptr);
    BackendUserLogHandler::setupHandler(nullptr);
    GameAnalyticsHandler::setupHandler(nullptr);
}

void Reports::onErrorHandler(const ErrorHandler::Report& error) {
    const Level level = error.isFatal ? FATAL_REPORT_LEVEL : NON_FATAL_REPORT_LEVEL;
    Logger::error(concat("[Application][Error level ", static_cast<int>(level), "] ", error.text));
    if (error.isFatal)
        m_application.flow().stateError(StatusCode::E_EXCEPTION);
    if (!error.sendReport || m_reportSent >= level)
        return;
    m_reportSent = level;
    m_application.environment().sendWebReport(
        concat(error.text, "\n", consoleLog(LOG_FIRST_LINES_TO_SEND, LOG_LAST_LINES_TO_SEND)));
}

void Reports::sendConsoleLog(int firstLines, int lastLines) const {
    BackendUserLogHandler::sendReport("ConsoleLog", consoleLog(firstLines, lastLines));
}

std::string Reports::consoleLog(int firstLines, int lastLines) const {
    const Console& log = m_application.console();
    return concat("\nEnvironment:\n", m_application.environment().makeReport(), "\nConsole Init:\n",
                  joined(log.getFirstMessages(firstLines), "\n"), "\nConsole Finish:\n",
                  joined(log.getLastMessages(lastLines), "\n"));
}

} // namespace quintfell
