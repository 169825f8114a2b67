/*
 * Times the two ways of notifying listeners: an event that is queued and dispatched later, and a
 * signal that calls its observers directly. A third benchmark times how subscriptions are added
 * and ended.
 */
#include "core/events/events_queue.h"
#include "core/events/signal.h"

#include <benchmark/benchmark.h>

namespace quintfell {

namespace {

class EvMeasured final : public IEvent {
public:
    static inline const EventId ID;
    const EventId& id() const override { return ID; }
};

void postAndDispatchEvent(benchmark::State& state) {
    EventsQueue queue;
    int heard = 0;
    const Subscription subscription = queue.subscribe<EvMeasured>([&](const EvMeasured&) { ++heard; });
    for ([[maybe_unused]] auto _ : state) {
        // The allocation of the event is part of the measured time. The queue is emptied at once,
        // so it doesn't grow.
        queue.post(std::make_unique<EvMeasured>());
        queue.processAll();
    }
    benchmark::DoNotOptimize(heard);
}
BENCHMARK(postAndDispatchEvent);

void dispatchSignalToTenObservers(benchmark::State& state) {
    Signal signal;
    int heard = 0;
    std::vector<Subscription> subscriptions(10);
    for (Subscription& subscription : subscriptions)
        subscription = signal.addObserver([&] { ++heard; });
    // An iteration is one dispatch, thus ten calls.
    for ([[maybe_unused]] auto _ : state)
        signal.dispatch();
    benchmark::DoNotOptimize(heard);
}
BENCHMARK(dispatchSignalToTenObservers);

// Ends the subscriptions in the order of adding, as it happens when a long list is destroyed.
void endThousandsOfSubscriptions(benchmark::State& state) {
    Signal signal;
    for ([[maybe_unused]] auto _ : state) {
        std::vector<Subscription> subscriptions(5'000);
        for (Subscription& subscription : subscriptions)
            subscription = signal.addObserver([] {});
        // Ends them explicitly, because the standard doesn't fix the order in which a vector
        // destroys its elements. The adding is timed as well.
        for (Subscription& subscription : subscriptions)
            subscription.end();
    }
}
BENCHMARK(endThousandsOfSubscriptions)->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace quintfell
