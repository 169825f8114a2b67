/*
 * Keeps named waiting times and tells the observers of a name when its entry appears, visibly
 * changes or goes. Lookups return pointers into the map, so a caller must not keep one beyond the
 * removal of that name.
 */
#include "game/game_process_list.h"

namespace quintfell {

bool GameProcess::looksLike(const GameProcess& other) const {
    return m_timer == other.m_timer && m_displayName == other.m_displayName && canBoost() == other.canBoost();
}

void GameProcess::boost() const {
    // Calls a copy, because the call may remove this process.
    if (const auto boost = m_boost.boost)
        boost();
}

void GameProcessList::update(std::string_view name, std::optional<ItemTimer> timer, TimerBoost boost,
                             std::string displayName) {
    if (!timer) {
        remove(name);
        return;
    }
    GameProcess process(std::move(*timer), std::move(boost), std::move(displayName));
    const GameProcess* before = find(name);
    // Compared before the assignment, which overwrites the object that `before` points to. A
    // process that looks the same is still stored, so its new boost callback takes effect without
    // a signal.
    const bool isNews = !before || !before->looksLike(process);
    m_processes.insert_or_assign(std::string(name), std::move(process));
    if (isNews)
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
