/*
 * Counts nested locks and signals only when the depth leaves 0 or returns to it.
 */
#include "core/observable/int_lock.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

bool IntLock::lock() {
    if (++m_depth > 1)
        return false;
    m_changed->dispatch();
    return true;
}

bool IntLock::unlock() {
    if (m_depth == 0) {
        if (m_expectedUnderflow > 0)
            --m_expectedUnderflow;
        else
            Logger::warning(concat("[Lock][", m_debugName, "] underflow"));
        return false;
    }
    if (--m_depth > 0)
        return false;
    m_changed->dispatch();
    return true;
}

bool IntLock::reset() {
    if (m_depth == 0)
        return false;
    // The former holders may still call unlock(). After a reset at depth 3, three such calls at
    // depth 0 pass without a warning.
    m_expectedUnderflow += m_depth;
    m_depth = 0;
    m_changed->dispatch();
    return true;
}

} // namespace quintfell
