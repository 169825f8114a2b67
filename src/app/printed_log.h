#pragma once

#include "core/logger/logger.h"

namespace quintfell {

// Prints the log to the terminal, except for trace and debug lines, and counts the errors.
class PrintedLog final : public ILoggerSink {
public:
    void write(std::string_view message, MessageLevel level) override;
    std::vector<std::string> getLastMessages(int) const override { return {}; }

    int errors() const { return m_errors; }

private:
    int m_errors = 0;
};

} // namespace quintfell
