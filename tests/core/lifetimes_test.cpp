// The rules that keep the program from crashing, each in a small real use.

#include "core/events/signal.h"

#include <gmock/gmock.h>

namespace quintfell {

using testing::ElementsAre;

TEST(Signal, ObserverMayDestroyItselfOthersAndTheSignal) {
    std::vector<std::string> calls;
    auto signal = std::make_unique<Signal>();
    Subscription self;
    Subscription later;
    Subscription added;

    const Subscription first = signal->addObserver([&] {
        calls.push_back("first");
        added = signal->addObserver([&] { calls.push_back("added"); });
    });
    self = signal->addObserver([&] {
        calls.push_back("self");
        self.end();
        later.end();
    });
    later = signal->addObserver([&] { calls.push_back("never"); });

    signal->dispatch();
    EXPECT_THAT(calls, ElementsAre("first", "self"));

    calls.clear();
    const Subscription last = signal->addObserver([&] {
        calls.push_back("last");
        signal.reset();
    });
    const Subscription afterTheEnd = signal->addObserver([&] { calls.push_back("never"); });
    signal->dispatch();
    EXPECT_THAT(calls, ElementsAre("first", "last"));
}

} // namespace quintfell
