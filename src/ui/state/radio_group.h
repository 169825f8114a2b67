#pragma once

#include "core/events/signal.h"

#include <optional>

namespace quintfell {

// One choice among several numbers, such as the open tab. It is shared by all controls, links and actions that name the
// group.
class RadioGroup {
public:
    // Both functions notify the observers even if nothing has changed.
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
