/*
 * Makes the end of a command count only once, through a record that all copies of a Finish share.
 */
#include "core/scripts/command.h"

#include <utility>

namespace quintfell {

Finish::Finish(const std::shared_ptr<ICommand>& command, const Referable& waiting, std::function<void()> callback)
    : m_call(std::make_shared<Call>(Call{command, waiting, std::move(callback)})) {}

void Finish::operator()() const {
    if (!awaited())
        return;
    const std::shared_ptr<ICommand> command = m_call->command.lock();
    // Emptied before it runs, so a repeated call from within the callback does nothing.
    std::exchange(m_call->callback, nullptr)();
}

Finish Finish::part(std::function<void()> callback) const {
    Finish part;
    // The part has its own callback, so its end doesn't use up the one of the whole command.
    if (m_call)
        part.m_call = std::make_shared<Call>(Call{m_call->command, m_call->waiting, std::move(callback)});
    return part;
}

} // namespace quintfell
