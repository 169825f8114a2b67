#include "core/events/signal.h"

#include "core/events/events_queue.h"
#include "core/logger/logger.h"

namespace quintfell {

void SignalAsync::dispatch() {
    EventsQueue::instance().callLater([observers = std::weak_ptr(m_observers)] {
        if (const auto present = observers.lock())
            present->call();
    });
}

DummySignal& DummySignal::instance() {
    static DummySignal signal;
    return signal;
}

void DummySignal::dispatch() {
    Logger::warning("[DummySignal][dispatch] o_O");
}

void SignalSubscription::safeReconnect(IObservable* observable) {
    if (observable && observable == m_observable && m_subscription)
        return;
    m_observable = observable;
    m_subscription = observable ? observable->addObserver(m_observer) : Subscription();
}

} // namespace quintfell
