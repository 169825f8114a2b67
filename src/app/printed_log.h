#pragma once

#include "core/logger/logger.h"

#include <deque>

namespace quintfell {

// Prints the log for whoever started the program from a terminal, all but the details, and counts the errors.
class PrintedLog final : public ILoggerSink {
public:
    void write(std::string_view message, MessageLevel level) override;
    std::vector<std::string> getLastMessages(int count) const override;

    int errors() const { return m_errors; }

private:
    static constexpr std::size_t LINES_KEPT = 1000;

    std::deque<std::string> m_lines;
    int m_errors = 0;
};

} // namespace quintfell
