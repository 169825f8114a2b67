#pragma once

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <utility>

namespace quintfell {

// Collects the lines of the log while it exists, each with its level and its text: "W [Lock][raid] underflow".
class Log final : public ILoggerSink {
public:
    Log() {
        Logger::connect(this);
        m_lines.clear();
    }
    Log(const Log&) = delete;
    Log& operator=(const Log&) = delete;
    ~Log() override { Logger::connect(nullptr); }

    void write(std::string_view message, MessageLevel level) override {
        m_lines.push_back(concat(level.tag(), " ", message));
    }
    std::vector<std::string> getLastMessages(int) const override { return {}; }

    // Returns the lines since the last call.
    std::vector<std::string> take() { return std::exchange(m_lines, {}); }

private:
    std::vector<std::string> m_lines;
};

} // namespace quintfell
