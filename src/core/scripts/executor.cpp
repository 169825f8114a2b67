#include "core/scripts/executor.h"

#include "core/text/concat.h"

#include <utility>

namespace quintfell {

namespace {

std::vector<const Executor*>& executors() {
    static std::vector<const Executor*> list;
    return list;
}

} // namespace

Executor::Executor(std::string debugName) : m_debugName(std::move(debugName)) {
    executors().push_back(this);
}

Executor::~Executor() {
    releaseRefs(); // a command may report its end in its destructor
    std::erase(executors(), this);
}

const std::vector<const Executor*>& Executor::debug_executors() {
    return executors();
}

void Executor::addCommand(std::shared_ptr<ICommand> command) {
    m_waiting.push_back(std::move(command));
    startWaiting();
}

// If a command ends within its own start(), this loop starts the next one, so that such commands don't nest.
void Executor::startWaiting() {
    if (m_isStarting)
        return;
    const Ref<Executor> self = this;
    m_isStarting = true;
    while (self && !m_current && !m_waiting.empty()) {
        const std::shared_ptr<ICommand> command = std::move(m_waiting.front());
        m_waiting.pop_front();
        m_current = command;
        command->start(Finish(command, *this, [this] {
            m_current.reset();
            startWaiting();
        }));
    }
    if (self)
        m_isStarting = false;
}

std::string Executor::debug_report() const {
    if (!m_current)
        return m_debugName + ": <empty>";
    const std::string indent = "\n ";
    std::string report = concat(m_debugName, ":", indent, m_current->toString(indent), m_waiting.empty() ? indent : "");
    for (const auto& command : m_waiting)
        report += indent + command->toString(indent);
    return report;
}

} // namespace quintfell
