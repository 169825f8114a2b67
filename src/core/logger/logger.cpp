/*
 * Routes log lines to the connected sink, or queues them while there is none. Connecting a sink
 * hands it the queued lines in the order of writing. While lines are waiting, requests for the
 * last messages are answered from the queue, otherwise by the sink.
 */
#include "core/logger/logger.h"

#include <algorithm>
#include <utility>

namespace quintfell {

const MessageLevel MessageLevel::TRACE{"T"};
const MessageLevel MessageLevel::DEBUG{"D"};
const MessageLevel MessageLevel::INFO{"I"};
const MessageLevel MessageLevel::WARNING{"W"};
const MessageLevel MessageLevel::ERROR{"E"};
const MessageLevel MessageLevel::CUSTOM1{"1"};
const MessageLevel MessageLevel::CUSTOM2{"2"};
const MessageLevel MessageLevel::CUSTOM3{"3"};
const MessageLevel MessageLevel::COPYLOG{""};

namespace {

struct LogEntry {
    std::string message;
    MessageLevel level;
};

struct Log {
    ILoggerSink* sink = nullptr;
    std::vector<LogEntry> waiting;
};

Log& log() {
    static Log instance;
    return instance;
}

} // namespace

void Logger::write(std::string_view message, MessageLevel level) {
    if (log().sink)
        log().sink->write(message, level);
    else
        log().waiting.push_back({std::string(message), level});
}

void Logger::connect(ILoggerSink* sink) {
    log().sink = sink;
    if (!sink)
        return;
    // The queue is emptied before the first line is passed on, so a sink that itself writes to the
    // log doesn't change the vector under this loop.
    for (const LogEntry& entry : std::exchange(log().waiting, {}))
        sink->write(entry.message, entry.level);
}

std::vector<std::string> Logger::getLastMessages(int count) {
    const auto& waiting = log().waiting;
    if (waiting.empty())
        return log().sink ? log().sink->getLastMessages(count) : std::vector<std::string>();

    std::vector<std::string> messages;
    // A negative count becomes 0 before the cast, which would otherwise make it huge. With 5
    // waiting lines and a count of 2, the loop starts at index 3.
    const std::size_t wanted = std::min(waiting.size(), static_cast<std::size_t>(std::max(count, 0)));
    for (std::size_t i = waiting.size() - wanted; i < waiting.size(); ++i)
        messages.push_back(waiting[i].message);
    return messages;
}

} // namespace quintfell
