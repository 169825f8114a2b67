#pragma once

#include "core/logger/logger.h"

#include <algorithm>
#include <string>
#include <vector>

namespace quintfell {

// Keeps every line of the log, for the reports.
class LogBacklog final : public ILoggerSink {
public:
    void write(std::string_view message, MessageLevel) override { m_lines.emplace_back(message); }

    std::vector<std::string> getFirstMessages(int count) const {
        return {m_lines.begin(), m_lines.begin() + most(count)};
    }
    std::vector<std::string> getLastMessages(int count) const override {
        return {m_lines.end() - most(count), m_lines.end()};
    }

private:
    std::ptrdiff_t most(int count) const { return std::clamp<std::ptrdiff_t>(count, 0, std::ssize(m_lines)); }

    std::vector<std::string> m_lines;
};

} // namespace quintfell
