#pragma once

#include "core/logger/logger.h"

#include <optional>
#include <string>

namespace quintfell {

// Gives each line to two sinks; the main one answers for both.
class SinkSplitter : public ILoggerSink {
public:
    SinkSplitter(ILoggerSink& main, ILoggerSink& secondary) : m_main(main), m_secondary(secondary) {}

    void write(std::string_view message, MessageLevel level) override {
        m_main.write(message, level);
        m_secondary.write(message, level);
    }

    std::vector<std::string> getLastMessages(int count) const override { return m_main.getLastMessages(count); }

private:
    ILoggerSink& m_main;
    ILoggerSink& m_secondary;
};

// The place of a log upload. Nothing is uploaded in this system, so it keeps nothing.
class LogReporter : public ILoggerSink {
public:
    using Text = std::optional<std::string>;

    // Where the log of which player would go.
    explicit LogReporter(const Text& /*uploadUrlOrNull*/ = {}, const Text& /*playerIdOrNull*/ = {}) {}

    void write(std::string_view, MessageLevel) override {}
    std::vector<std::string> getLastMessages(int) const override { return {}; }
    void discard() {}
};

} // namespace quintfell
