#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace quintfell {

// An error as it is reported: the number and the name of what the runtime or a library raised, 0 and "Error" for our
// own.
struct ErrorInfo {
    int number = 0;
    std::string name = "Error";
    std::string message;
    std::string stackTrace;
};

// Takes the errors of the whole program to whoever handles them; before the application installs its handler they wait.
class ErrorHandler {
public:
    struct Report {
        std::string text;
        bool isFatal;
        bool sendReport;
    };

    static void setupErrorHandler(std::function<void(const Report&)> handler);

    // A mistake in the program or in its content that nothing can make good: a name registered twice, an unknown type.
    static void fatalError(std::string_view message);
    static void nonFatalError(const ErrorInfo& error, std::string_view details, bool sendReport);
};

} // namespace quintfell
