#pragma once

#include "core/events/signal.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// A number that the player sees before the server confirms it: what the server said last, and what the client has added
// since. The player never sees less than 0, but the numbers behind may well add up to less.
class GameStat {
public:
    IObservable& changed() { return m_changed; }
    int realValue() const { return m_realValue; }
    std::int64_t localDelta() const { return m_localDelta; }
    int localValue() const;

    void updateRealValue(int value);
    void addLocalDelta(int delta);
    void localInc() { addLocalDelta(1); }
    void localDec() { addLocalDelta(-1); }
    void resetLocalDelta();

private:
    int m_realValue = 0;
    std::int64_t m_localDelta = 0;
    Signal m_changed;
};

// The stats of one owner by name. A name needs no announcement: it exists as soon as it is accessed.
class GameStatsList {
public:
    const std::shared_ptr<GameStat>& accessStats(std::string_view name);

    void updateStatsRealValue(std::string_view name, int value) { accessStats(name)->updateRealValue(value); }
    void addStatsLocalDelta(std::string_view name, int delta) { accessStats(name)->addLocalDelta(delta); }

    // 0 for a name that doesn't exist.
    int getRealValue(std::string_view name) const;
    int getLocalValue(std::string_view name) const;

    // From now on the name means a stat of another list. Who observes the stat that it meant before hears no more.
    void link(std::string_view name, GameStatsList& otherList, std::string_view otherName);

private:
    std::map<std::string, std::shared_ptr<GameStat>, std::less<>> m_stats;
};

} // namespace quintfell
