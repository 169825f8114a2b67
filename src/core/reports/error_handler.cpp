/*
 * Formats errors as text and passes them through one funnel for the whole program, which calls the
 * handler or stores the report.
 */
#include "core/reports/error_handler.h"

#include "core/reports/funnel.h"
#include "core/text/concat.h"

namespace quintfell {

namespace {

Funnel<ErrorHandler::Report>& funnel() {
    // Created on first use, so even code that runs before main() can report an error.
    static Funnel<ErrorHandler::Report> errors;
    return errors;
}

std::string reportText(const ErrorInfo& error, std::string_view details) {
    return concat("ERROR_REPORT\nError #", error.number, " ", error.name, "\n", error.message, "\n", details,
                  "\nStack trace:\n", error.stackTrace);
}

} // namespace

void ErrorHandler::setupErrorHandler(std::function<void(const Report&)> handler) {
    funnel().setupHandler(std::move(handler));
}

void ErrorHandler::fatalError(std::string_view message) {
    // Keeps the default number and name, and leaves the stack trace empty.
    funnel().send({reportText({.message = std::string(message)}, ""), true, true});
}

void ErrorHandler::nonFatalError(const ErrorInfo& error, std::string_view details, bool sendReport) {
    funnel().send({reportText(error, details), false, sendReport});
}

} // namespace quintfell
