#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// An error for a report. Errors of the runtime or a library have their own number and name; errors of this program have
// 0 and "Error".
struct ErrorInfo {
    int number = 0;
    std::string name = "Error";
    std::string message;
    std::string stackTrace;
};

// Passes all errors of the program to the handler that the application installs. Until then errors wait.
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
