#pragma once

#include "core/scripts/command.h"

#include <deque>

namespace quintfell {

// Runs the commands of one owner, one at a time and in the order in which they were added. A script may destroy its
// owner: what the running command has begun then continues, but no further command is started.
class Executor : public Referable {
public:
    explicit Executor(std::string debugName);
    ~Executor() override;

    // Adds a command. If no other is running, it is started at once and may have ended when this returns.
    void addCommand(std::shared_ptr<ICommand> command);

    bool idle() const { return !m_current && m_waiting.empty(); }

    const std::string& debug_name() const { return m_debugName; }

    // Lists the running command and then the waiting ones, each from a new line on. If none is waiting, a blank line
    // follows. An idle executor is reported as "<empty>".
    std::string debug_report() const;

    // Returns all existing executors, for the console.
    static const std::vector<const Executor*>& debug_executors();

private:
    void startWaiting();

    std::string m_debugName;
    std::shared_ptr<ICommand> m_current;
    std::deque<std::shared_ptr<ICommand>> m_waiting;
    bool m_isStarting = false;
};

} // namespace quintfell
