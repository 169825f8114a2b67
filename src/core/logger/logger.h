#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The kind of a log line. Levels can be compared for equality, but have no order.
class MessageLevel {
public:
    static const MessageLevel TRACE;
    static const MessageLevel DEBUG;
    static const MessageLevel INFO;
    static const MessageLevel WARNING;
    static const MessageLevel ERROR;
    static const MessageLevel CUSTOM1; // the output of console commands
    static const MessageLevel CUSTOM2;
    static const MessageLevel CUSTOM3;
    static const MessageLevel COPYLOG; // shown unchanged, but not added to the console's backlog

    std::string_view tag() const { return m_tag; }
    friend bool operator==(MessageLevel left, MessageLevel right) { return left.m_tag == right.m_tag; }

private:
    constexpr explicit MessageLevel(std::string_view tag) : m_tag(tag) {}

    std::string_view m_tag;
};

// Receives the lines of the log.
class ILoggerSink {
public:
    virtual ~ILoggerSink() = default;
    virtual void write(std::string_view message, MessageLevel level) = 0;

    // Returns the last lines that the sink has kept, the oldest first.
    virtual std::vector<std::string> getLastMessages(int count) const = 0;
};

// The log of the process. Lines that are written before a sink is connected wait until connect(). Most lines begin with
// the class and the operation, each in square brackets: "[Connection][connect] ...".
class Logger {
public:
    static void trace(std::string_view message) { write(message, MessageLevel::TRACE); }
    static void debug(std::string_view message) { write(message, MessageLevel::DEBUG); }
    static void info(std::string_view message) { write(message, MessageLevel::INFO); }
    static void warning(std::string_view message) { write(message, MessageLevel::WARNING); }
    static void error(std::string_view message) { write(message, MessageLevel::ERROR); }
    static void custom1(std::string_view message) { write(message, MessageLevel::CUSTOM1); }
    static void custom2(std::string_view message) { write(message, MessageLevel::CUSTOM2); }
    static void custom3(std::string_view message) { write(message, MessageLevel::CUSTOM3); }
    static void showCopy(std::string_view message) { write(message, MessageLevel::COPYLOG); }
    static void write(std::string_view message, MessageLevel level);

    // Replaces the sink, which must live until the next connect(). With null, new lines wait again.
    static void connect(ILoggerSink* sink);
    static std::vector<std::string> getLastMessages(int count);
};

} // namespace quintfell
