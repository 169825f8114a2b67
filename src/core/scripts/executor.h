#pragma once

#include "core/scripts/command.h"

#include <deque>

namespace quintfell {

// Runs the commands of one owner, one at a time, in the order in which they were added. When it ends, what runs is left
// alone and nothing new is started, so a script may well end its owner.
class Executor : public Referable {
public:
    explicit Executor(std::string debugName);
    ~Executor() override;

    // Starts the command at once when nothing runs: it may have ended when this returns.
    void addCommand(std::shared_ptr<ICommand> command);

    bool idle() const { return !m_current && m_waiting.empty(); }

    const std::string& debug_name() const { return m_debugName; }

    // What runs and what waits, each on a line of its own; the last line is empty while nothing waits.
    std::string debug_report() const;

    // All executors that exist, for the console.
    static const std::vector<const Executor*>& debug_executors();

private:
    void startWaiting();

    std::string m_debugName;
    std::shared_ptr<ICommand> m_current;
    std::deque<std::shared_ptr<ICommand>> m_waiting;
    bool m_isStarting = false;
};

} // namespace quintfell
