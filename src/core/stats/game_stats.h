#pragma once

#include "core/events/signal.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// A number that the server keeps, but that may change earlier or later on the screen. The shown value is the server's
// last value plus a local delta, and never below 0. A new value from the server doesn't change the delta.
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

// The stats of one owner, by name.
class GameStatsList {
public:
    // Makes the stat if it doesn't exist yet.
    const std::shared_ptr<GameStat>& accessStats(std::string_view name);

    void updateStatsRealValue(std::string_view name, int value) { accessStats(name)->updateRealValue(value); }
    void addStatsLocalDelta(std::string_view name, int delta) { accessStats(name)->addLocalDelta(delta); }

    // Returns 0 for a stat that doesn't exist.
    int getRealValue(std::string_view name) const;
    int getLocalValue(std::string_view name) const;

    // Makes the name stand for a stat of another list. Observers of its previous stat aren't called any more.
    void link(std::string_view name, GameStatsList& otherList, std::string_view otherName);

private:
    std::map<std::string, std::shared_ptr<GameStat>, std::less<>> m_stats;
};

} // namespace quintfell
