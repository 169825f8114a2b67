/*
 * Keeps numbers whose shown value is the server's value plus a local delta, and dispatches
 * m_changed when either part changes. Lists hold their stats by shared pointer, so after link() a
 * change made through one list shows in the other too.
 */
#include "core/stats/game_stats.h"

#include <algorithm>
#include <limits>

namespace quintfell {

int GameStat::localValue() const {
    // The sum is made in 64 bits, so it can't overflow an int. With 3 and a delta of -5 this
    // returns 0, but the delta stays -5.
    return static_cast<int>(std::clamp<std::int64_t>(m_realValue + m_localDelta, 0, std::numeric_limits<int>::max()));
}

void GameStat::updateRealValue(int value) {
    if (value == m_realValue)
        return;
    m_realValue = value;
    m_changed.dispatch();
}

void GameStat::addLocalDelta(int delta) {
    if (delta == 0)
        return;
    m_localDelta += delta;
    m_changed.dispatch();
}

void GameStat::resetLocalDelta() {
    if (m_localDelta == 0)
        return;
    m_localDelta = 0;
    m_changed.dispatch();
}

const std::shared_ptr<GameStat>& GameStatsList::accessStats(std::string_view name) {
    if (const auto stat = m_stats.find(name); stat != m_stats.end())
        return stat->second;
    // The reference is to the map's own pointer, so a later link() of this name changes it for the
    // holder.
    return m_stats[std::string(name)] = std::make_shared<GameStat>();
}

int GameStatsList::getRealValue(std::string_view name) const {
    const auto stat = m_stats.find(name);
    return stat != m_stats.end() ? stat->second->realValue() : 0;
}

int GameStatsList::getLocalValue(std::string_view name) const {
    const auto stat = m_stats.find(name);
    return stat != m_stats.end() ? stat->second->localValue() : 0;
}

void GameStatsList::link(std::string_view name, GameStatsList& otherList, std::string_view otherName) {
    m_stats.insert_or_assign(std::string(name), otherList.accessStats(otherName));
}

} // namespace quintfell
