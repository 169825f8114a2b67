#pragma once

#include "core/events/signal.h"

#include <cstdint>

namespace quintfell {

// 32 flags that share one signal. A mask selects one or more of them.
class Flags32 {
public:
    IObservable& changed() { return m_changed; }
    bool isOn(std::uint32_t mask) const { return (m_flags & mask) == mask; }
    bool isOff(std::uint32_t mask) const { return (m_flags & mask) == 0; }
    bool isEmpty() const { return m_flags == 0; }

    void on(std::uint32_t mask) { update(m_flags | mask); }
    void off(std::uint32_t mask) { update(m_flags & ~mask); }

    // Clears all flags. Fires the signal even if none was set.
    void reset() {
        m_flags = 0;
        m_changed.dispatch();
    }

private:
    void update(std::uint32_t flags) {
        if (flags == m_flags)
            return;
        m_flags = flags;
        m_changed.dispatch();
    }

    std::uint32_t m_flags = 0;
    Signal m_changed;
};

} // namespace quintfell
