#pragma once

#include "core/logger/logger.h"

#include <optional>
#include <string>

namespace quintfell {

// Passes each line to two sinks. getLastMessages() asks only the main one.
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

// Stands for a sink that uploads the log. This system uploads nothing, so it ignores all lines.
class LogReporter : public ILoggerSink {
public:
    using Text = std::optional<std::string>;

    // The address of the upload and the player whose log it is.
    explicit LogReporter(const Text& /*uploadUrlOrNull*/ = {}, const Text& /*playerIdOrNull*/ = {}) {}

    void write(std::string_view, MessageLevel) override {}
    std::vector<std::string> getLastMessages(int) const override { return {}; }
    void discard() {}
};

} // namespace quintfell
