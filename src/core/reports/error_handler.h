#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// An error for a report. Errors of this program have the number 0 and the name "Error".
struct ErrorInfo {
    int number = 0;
    std::string name = "Error";
    std::string message;
    std::string stackTrace;
};

// Passes the errors that are reported here to the handler that the application installs. Until then they wait. Errors
// that are only logged don't come here.
class ErrorHandler {
public:
    struct Report {
        std::string text;
        bool isFatal;
        bool sendReport;
    };

    static void setupErrorHandler(std::function<void(const Report&)> handler);

    // Reports a mistake in the program or its content after which the game can't go on, such as an unknown type.
    static void fatalError(std::string_view message);
    static void nonFatalError(const ErrorInfo& error, std::string_view details, bool sendReport);
};

} // namespace quintfell
