#pragma once

#include "core/events/named_signals.h"
#include "servermodel/item_timer.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// A wait that windows show and may let the player skip.
class GameProcess {
public:
    GameProcess(ItemTimer timer, TimerBoost boost, std::string displayName)
        : m_timer(std::move(timer)), m_boost(std::move(boost)), m_displayName(std::move(displayName)) {}

    // Whoever shows the one has nothing to change for the other.
    bool looksLike(const GameProcess& other) const;

    const ItemTimer& timer() const { return m_timer; }

    // The id of a text; empty when it has no name.
    const std::string& displayName() const { return m_displayName; }

    bool canBoost() const { return m_boost.boost != nullptr; }
    int boostPriceCoins() const { return m_boost.priceCoins ? m_boost.priceCoins() : 0; }
    void boost() const;

private:
    ItemTimer m_timer;
    TimerBoost m_boost;
    std::string m_displayName;
};

// The waits that run now, by name: the restoring of energy, a cat's recovery, a production. Whoever owns one writes it,
// and windows find it by its name. Nothing here looks at the clock.
class GameProcessList {
public:
    // Without a timer the process is removed.
    void update(std::string_view name, std::optional<ItemTimer> timer, TimerBoost boost = {},
                std::string displayName = {});
    void remove(std::string_view name);

    const GameProcess* find(std::string_view name) const;

    // Tells that the process of that name has come, changed or gone. It need not exist yet.
    IObservable& changed(std::string_view name) { return m_signals.observable(name); }

private:
    std::map<std::string, GameProcess, std::less<>> m_processes;
    NamedSignals m_signals;
};

} // namespace quintfell
