#include "game/game_process_list.h"

namespace quintfell {

void GameProcess::boost() const {
    // A copy, for it may end the process.
    if (const auto boost = m_boost.boost)
        boost();
}

void GameProcessList::update(std::string_view name, std::optional<ItemTimer> timer, TimerBoost boost,
                             std::string displayName) {
    if (!timer) {
        remove(name);
        return;
    }
    m_processes.insert_or_assign(std::string(name),
                                 GameProcess(std::move(*timer), std::move(boost), std::move(displayName)));
    m_signals.dispatch(name);
}

void GameProcessList::remove(std::string_view name) {
    if (m_processes.erase(std::string(name)) > 0)
        m_signals.dispatch(name);
}

const GameProcess* GameProcessList::find(std::string_view name) const {
    const auto found = m_processes.find(name);
    return found != m_processes.end() ? &found->second : nullptr;
}

} // namespace quintfell
