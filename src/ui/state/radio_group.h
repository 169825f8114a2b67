#pragma once

#include "core/events/signal.h"

#include <optional>

namespace quintfell {

// One choice among numbers, shared by all controls, links and actions that name the group: the tab that is open.
class RadioGroup {
public:
    // Both tell the observers, also when nothing has changed.
    void select(int index) { choose(index); }
    void reset() { choose(std::nullopt); }

    bool isActive(int index) const { return m_index == index; }
    bool isInitialized() const { return m_index.has_value(); }
    int getValueOrElse(int otherwise) const { return m_index.value_or(otherwise); }
    IObservable& changed() { return m_changed; }

private:
    void choose(std::optional<int> index) {
        m_index = index;
        m_changed.dispatch();
    }

    std::optional<int> m_index;
    Signal m_changed;
};

} // namespace quintfell
