#pragma once

#include "core/events/signal.h"

#include <memory>
#include <string>

namespace quintfell {

// A counting lock for work that takes several frames, such as a screen transition or a battle. Other work waits until
// the lock is free. It has nothing to do with threads.
class IntLock {
public:
    // Pass a SignalAsync if observers should be called from the events queue.
    explicit IntLock(std::string debugName, std::unique_ptr<ISignal> changed = std::make_unique<Signal>())
        : m_debugName(std::move(debugName)), m_changed(std::move(changed)) {}

    // Fires when the lock becomes free, and when it stops being free.
    IObservable& changed() { return *m_changed; }
    bool isLocked() const { return m_depth != 0; }
    bool isFree() const { return m_depth == 0; }

    // Both functions return whether they changed the result of isFree().
    bool lock();
    bool unlock();

    // Frees the lock completely. The unlock() calls that are still to come then do nothing. But if the lock is taken
    // again before they come, they free it too early.
    bool reset();

private:
    std::string m_debugName;
    int m_depth = 0;
    int m_expectedUnderflow = 0;
    std::unique_ptr<ISignal> m_changed;
};

} // namespace quintfell
