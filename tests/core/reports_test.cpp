/*
 * Checks that reports sent while no handler is set are kept and delivered once there is one. The
 * handlers are global, and those set here refer to local variables, so each test has to set them
 * back to nullptr before it ends.
 */
#include "core/reports/error_handler.h"
#include "core/reports/report_handlers.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Reports, WaitWhileThereIsNoHandler) {
    std::vector<std::string> received;
    const auto receive = [&](const ErrorHandler::Report& report) {
        received.push_back(report.text + (report.isFatal ? "fatal" : "") + (report.sendReport ? " report" : ""));
        // Only a fatal report raises another one, so this stops after one round. The new report
        // comes before "second", which is still waiting.
        if (report.isFatal)
            ErrorHandler::nonFatalError({5, "IOError", "raised by the handler", "at main"}, "details", false);
    };
    ErrorHandler::fatalError("first");
    // Only the message is given, so the number is 0 and the name is the default Error.
    ErrorHandler::nonFatalError({.message = "second"}, "", true);
    ErrorHandler::setupErrorHandler(receive);
    EXPECT_THAT(std::exchange(received, {}),
                ElementsAre("ERROR_REPORT\nError #0 Error\nfirst\n\nStack trace:\nfatal report",
                            "ERROR_REPORT\nError #5 IOError\nraised by the handler\ndetails\nStack trace:\nat main",
                            "ERROR_REPORT\nError #0 Error\nsecond\n\nStack trace:\n report"));

    // Without a handler, reports wait again: "third" arrives only while the next handler is being
    // set.
    ErrorHandler::setupErrorHandler(nullptr);
    ErrorHandler::nonFatalError({.message = "third"}, "", false);
    EXPECT_THAT(received, IsEmpty());
    ErrorHandler::setupErrorHandler(receive);
    EXPECT_EQ(received.size(), 1);
    ErrorHandler::setupErrorHandler(nullptr);
}

TEST(Reports, ReachTheirOwnHandler) {
    std::vector<std::string> received;
    WebReportLogHandler::sendReport("PAYMENT_ERROR", "refused");
    BackendUserLogHandler::sendReport("login", "done");
    GameAnalyticsHandler::sendEvent(AnalyticsEvent::requestStart("gift", 3));
    GameAnalyticsHandler::sendEvent(AnalyticsEvent::shareStart("cat"));
    WebReportLogHandler::setupHandler([&](const std::string& text) { received.push_back(text); });
    BackendUserLogHandler::setupHandler(
        [&](const auto& report) { received.push_back(report.type + "|" + report.message); });
    GameAnalyticsHandler::setupHandler([&](const AnalyticsEvent& event) {
        received.push_back(event.data()["eventId"].text() + " " + event.data()["value"].toText());
    });
    // The order is that in which the handlers were set, since each one gets its waiting reports at
    // that moment. The share event has no value and shows null.
    EXPECT_THAT(received, ElementsAre("PAYMENT_ERROR\nrefused", "login|done", "social:request:start:gift 3",
                                      "social:share:start:cat null"));
    WebReportLogHandler::setupHandler(nullptr);
    BackendUserLogHandler::setupHandler(nullptr);
    GameAnalyticsHandler::setupHandler(nullptr);
}

} // namespace quintfell
