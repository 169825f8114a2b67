#pragma once

#include "core/events/signal.h"

#include <memory>
#include <string>

namespace quintfell {

// Counts who holds a piece of work that takes several steps, such as a screen transition or a battle; others wait until
// nobody does. It orders work in time and has nothing to do with threads.
class IntLock {
public:
    // The signal may be given, for observers that should be told from the events queue.
    explicit IntLock(std::string debugName, std::unique_ptr<ISignal> changed = std::make_unique<Signal>())
        : m_debugName(std::move(debugName)), m_changed(std::move(changed)) {}

    // Tells whenever the lock becomes free or stops being so.
    IObservable& changed() { return *m_changed; }
    bool isLocked() const { return m_depth != 0; }
    bool isFree() const { return m_depth == 0; }

    // Each answers whether it made the lock free or stopped it from being so.
    bool lock();
    bool unlock();

    // Frees the lock whoever holds it. The holders may still unlock it later: that does nothing then.
    bool reset();

private:
    std::string m_debugName;
    int m_depth = 0;
    int m_expectedUnderflow = 0;
    std::unique_ptr<ISignal> m_changed;
};

} // namespace quintfell
