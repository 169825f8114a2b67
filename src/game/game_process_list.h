#pragma once

#include "core/events/named_signals.h"
#include "servermodel/item_timer.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// A waiting time that windows show, and which the player may be able to skip.
class GameProcess {
public:
    GameProcess(ItemTimer timer, TimerBoost boost, std::string displayName)
        : m_timer(std::move(timer)), m_boost(std::move(boost)), m_displayName(std::move(displayName)) {}

    // True if a window that shows one process wouldn't have to change anything for the other.
    bool looksLike(const GameProcess& other) const;

    const ItemTimer& timer() const { return m_timer; }

    // The id of the name's text, or an empty id.
    const std::string& displayName() const { return m_displayName; }

    bool canBoost() const { return m_boost.boost != nullptr; }
    int boostPriceCoins() const { return m_boost.priceCoins ? m_boost.priceCoins() : 0; }
    void boost() const;

private:
    ItemTimer m_timer;
    TimerBoost m_boost;
    std::string m_displayName;
};

// The running processes by name, such as the restoring of energy, a cat's recovery or a production. The owner of a
// process updates it here, and windows find it by its name. This class doesn't measure time itself.
class GameProcessList {
public:
    // Adds or changes the process with this name. Without a timer it is removed.
    void update(std::string_view name, std::optional<ItemTimer> timer, TimerBoost boost = {},
                std::string displayName = {});
    void remove(std::string_view name);

    const GameProcess* find(std::string_view name) const;

    // Fires when the process with this name was added, visibly changed or removed. It doesn't have to exist yet.
    IObservable& changed(std::string_view name) { return m_signals.observable(name); }

private:
    std::map<std::string, GameProcess, std::less<>> m_processes;
    NamedSignals m_signals;
};

} // namespace quintfell
