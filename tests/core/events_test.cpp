/*
 * Checks how posted events and dispatched signals reach their handlers, and how subscriptions,
 * promises and references behave once their object has ended. The Events fixture has its own
 * queue; its handler notes each event in calls and then runs the action stored for it, so that a
 * test can post, subscribe or throw in the middle of a delivery. The tests of SignalAsync and
 * Promise use the shared EventsQueue::instance() instead and have to process it before anything
 * arrives.
 */
#include "core/events/events_queue.h"
#include "core/events/promise.h"
#include "core/events/signal.h"
#include "core/lifetime/ref.h"
#include "tests/support/allocations.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

#include <optional>
#include <stdexcept>

namespace quintfell {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class EvNamed final : public IEvent {
public:
    static inline const EventId ID;
    static inline const EventId OTHER_ID;

    explicit EvNamed(std::string eventName, const EventId& id = ID) : name(std::move(eventName)), m_id(id) {}
    const EventId& id() const override { return m_id; }

    std::string name;

private:
    // Only a reference is kept, so an id that is passed in must outlive the event, as the static
    // ones do.
    const EventId& m_id;
};

struct Events : testing::Test {
    void post(const std::string& name) { queue.post(std::make_unique<EvNamed>(name)); }

    // Returns a handler that records each event and runs the action that the test has set for it.
    std::function<void(EvNamed&)> handler(const std::string& prefix = "") {
        return [this, prefix](const EvNamed& event) {
            // Noted before the action runs, so that an event whose action throws still shows up in
            // calls.
            calls.push_back(prefix + event.name);
            // The prefix is part of the key: actions["1A"] runs only for the handler made with
            // "1".
            if (const auto action = actions.find(prefix + event.name); action != actions.end())
                action->second();
        };
    }

    std::vector<std::string> process() {
        queue.processAll();
        // Leaves calls empty, so each result holds only what came since the last one.
        return std::exchange(calls, {});
    }

    EventsQueue queue;
    std::vector<std::string> calls;
    std::map<std::string, std::function<void()>> actions;
};

} // namespace

TEST_F(Events, WhatAHandlerPostsComesBeforeWhatWaited) {
    const Subscription subscription = queue.subscribe<EvNamed>(handler());
    // X and Y go in front of the waiting B, and Z, posted while X is handled, goes in front of Y.
    actions["A"] = [&] {
        post("X");
        post("Y");
    };
    actions["X"] = [&] { post("Z"); };
    post("A");
    post("B");
    queue.callLater([&] { calls.push_back("call"); });
    // Subscriptions go by id and not by class, so this EvNamed passes unheard.
    queue.post(std::make_unique<EvNamed>("nobody hears it", EvNamed::OTHER_ID));
    EXPECT_THAT(process(), ElementsAre("A", "X", "Z", "Y", "B", "call"));
    EXPECT_THAT(process(), IsEmpty());
}

TEST_F(Events, SubscriptionsChangeWithoutDelay) {
    Subscription added;
    const Subscription first = queue.subscribe<EvNamed>(handler("1"));
    std::optional<Subscription> second = queue.subscribe<EvNamed>(handler("2"));
    // The change counts at once for the one that ends, so "2A" is missing, while the new handler
    // isn't told of the A being delivered and starts with B.
    actions["1A"] = [&] {
        second.reset();
        added = queue.subscribe<EvNamed>(handler("3"));
    };
    post("A");
    post("B");
    EXPECT_THAT(process(), ElementsAre("1A", "1B", "3B"));
}

TEST_F(Events, FailureOfAHandlerLosesNoOtherEvent) {
    const Subscription subscription = queue.subscribe<EvNamed>(handler());
    actions["A"] = [&] {
        post("X");
        throw std::runtime_error("A failed");
    };
    post("A");
    post("B");
    EXPECT_THROW(queue.processAll(), std::runtime_error);
    post("C");
    // A and B are still in calls from the pass that threw. X, posted by the failing handler, comes
    // after B here and not before it, as it would if the handler had returned.
    EXPECT_THAT(process(), ElementsAre("A", "B", "X", "C"));
}

TEST_F(Events, SteadyPassAllocatesNothingButTheEvents) {
    int heard = 0;
    const Subscription subscription = queue.subscribe<EvNamed>([&](const EvNamed&) { ++heard; });
    // The first pass must allocate and the second must not, so the queue has to keep its memory
    // between passes. The events themselves are made outside the counted part.
    for (const bool isSteady : {false, true}) {
        std::vector<std::unique_ptr<IEvent>> events(10);
        for (auto& event : events)
            event = std::make_unique<EvNamed>("A");
        const std::size_t allocations = countAllocations([&] {
            for (auto& event : events)
                queue.post(std::move(event));
            queue.processAll();
        });
        EXPECT_EQ(allocations == 0, isSteady);
    }
    EXPECT_EQ(heard, 20);
}

TEST(Signal, ObserversHearEachDispatchInOrderAlsoNestedOnes) {
    std::vector<std::string> calls;
    Signal signal;
    bool isNested = false;
    const Subscription first = signal.addObserver([&] {
        calls.push_back("1");
        // The flag lets only the first call dispatch again. The nested dispatch reaches both
        // observers, "1" and "2", before the outer one goes on to its own "2".
        if (!std::exchange(isNested, true))
            signal.dispatch();
    });
    const Subscription second = signal.addObserver([&] { calls.push_back("2"); });
    signal.dispatch();
    EXPECT_THAT(calls, ElementsAre("1", "1", "2", "2"));
}

TEST(Signal, TellsThoseThatAreLeftWhicheverHaveEnded) {
    // Bit i of left tells whether observer i stays, so 0 to 31 cover each combination of five.
    // With left = 5, observers 0 and 2 stay, and 0, 2, 5 are heard.
    for (unsigned left = 0; left < 32; ++left) {
        Signal signal;
        std::vector<unsigned> heard;
        std::vector<unsigned> expected;
        std::vector<Subscription> subscriptions;
        for (unsigned i = 0; i < 5; ++i)
            subscriptions.push_back(signal.addObserver([&heard, i] { heard.push_back(i); }));
        for (unsigned i = 0; i < 5; ++i)
            if (left >> i & 1)
                expected.push_back(i);
            else
                subscriptions[i].end();
        // Added after the gaps were made, it must still be told last.
        subscriptions.push_back(signal.addObserver([&heard] { heard.push_back(5); }));
        expected.push_back(5);
        signal.dispatch();
        EXPECT_EQ(heard, expected);
        for (unsigned i = 0; i < 5; ++i)
            EXPECT_EQ(static_cast<bool>(subscriptions[i]), (left >> i & 1) != 0);
    }
}

TEST(Signal, StaysUsableWhenAnObserverThrows) {
    Signal signal;
    int heard = 0;
    bool fails = true;
    Subscription first = signal.addObserver([&] {
        if (fails)
            throw std::runtime_error("failed");
    });
    const Subscription second = signal.addObserver([&] { ++heard; });
    // The exception leaves dispatch before the second observer is told, so heard is 1 after the
    // next dispatch and not 2.
    EXPECT_THROW(signal.dispatch(), std::runtime_error);
    fails = false;
    signal.dispatch();
    EXPECT_EQ(heard, 1);
    first.end();
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
}

TEST(Signal, SteadyDispatchAllocatesNothing) {
    Signal outer;
    Signal inner;
    int heard = 0;
    std::vector<Subscription> subscriptions;
    for (int i = 0; i < 10; ++i) {
        subscriptions.push_back(inner.addObserver([&] { ++heard; }));
        subscriptions.push_back(outer.addObserver([&] { inner.dispatch(); }));
    }
    // There is no pass to warm up: even the first dispatch, with ten inner ones nested in it, must
    // do without allocating.
    EXPECT_EQ(countAllocations([&] { outer.dispatch(); }), 0u);
    EXPECT_EQ(heard, 100);
}

TEST(SignalAsync, TellsOnceForEachDispatchFromTheQueue) {
    auto signal = std::make_unique<SignalAsync>();
    int heard = 0;
    signal->dispatch();
    signal->dispatch();
    // Subscribed after both dispatches and still told twice, since the observers are looked up
    // when the queue delivers.
    const Subscription subscription = signal->addObserver([&] { ++heard; });
    EXPECT_EQ(heard, 0);
    EventsQueue::instance().processAll();
    EXPECT_EQ(heard, 2);
    signal->dispatch();
    // The dispatch still waiting in the queue must find that its signal is gone and tell nobody.
    signal.reset();
    EventsQueue::instance().processAll();
    EXPECT_EQ(heard, 2);
}

TEST(DummySignal, TellsNobodyAndSaysSo) {
    Log log;
    int heard = 0;
    const Subscription subscription = DummySignal::instance().addObserver([&] { ++heard; });
    DummySignal::instance().dispatch();
    EXPECT_EQ(heard, 0);
    EXPECT_THAT(log.take(), ElementsAre("W [DummySignal][dispatch] o_O"));
}

TEST(SignalSubscription, MovesBetweenObservables) {
    Signal first;
    Signal second;
    int heard = 0;
    SignalSubscription subscription([&] { ++heard; });
    subscription.safeReconnect(&first);
    // Connecting again to the same signal must not add a second connection, or heard would be 2
    // after one dispatch.
    subscription.safeReconnect(&first);
    first.dispatch();
    EXPECT_EQ(heard, 1);
    subscription.safeReconnect(&second);
    first.dispatch();
    second.dispatch();
    EXPECT_EQ(heard, 2);
    subscription.disconnect();
    second.dispatch();
    EXPECT_EQ(heard, 2);
}

TEST(Promise, DeliversItsFirstResultOnceFromTheQueue) {
    Log log;
    std::vector<std::string> results;
    const auto deliver = [&](const std::string& result) { results.push_back(result); };
    Promise promise(deliver);
    // An empty result is logged but doesn't count, so "first" can still be accepted after it.
    promise.resolveAsync("");
    promise.resolveAsync("first");
    promise.resolveAsync("second");
    Promise abandoned(deliver);
    abandoned.resolveAsync("never");
    // Drops the waiting result but doesn't open the promise for another: "too late" is refused
    // because of "never".
    abandoned.abandon();
    abandoned.resolveAsync("too late");
    // The promise ends with this statement, before the queue gets to its result.
    std::make_unique<Promise>(deliver)->resolveAsync("never");
    EXPECT_THAT(results, IsEmpty());
    EventsQueue::instance().processAll();
    EXPECT_THAT(results, ElementsAre("first"));
    // The last two lines come from the queue, which still gets to the deliveries of both dropped
    // promises after the one that was made.
    EXPECT_THAT(log.take(),
                ElementsAre(HasSubstr("] empty"), HasSubstr("] first"), HasSubstr("already=first new=second"),
                            HasSubstr("] never"), HasSubstr("already=never new=too late"), HasSubstr("] never"),
                            HasSubstr("[notify:"), HasSubstr("] abandoned"), HasSubstr("] abandoned")));
}

TEST(Ref, TurnsEmptyWithItsObject) {
    struct Named {
        std::string name = "cat";
    };
    struct Object : Referable, Named {};
    std::optional<Object> object(std::in_place);
    const Ref<Named> reference = *object;
    // A copy has a lifetime of its own, so a reference to it holds after the original has ended.
    const Object copy = *object;
    EXPECT_EQ(reference->name, "cat");
    object.reset();
    EXPECT_FALSE(reference);
    EXPECT_EQ(reference, Ref<Named>());
    EXPECT_TRUE(Ref<const Object>(copy));
}

} // namespace quintfell
