// Tests some of the rules that keep the program from crashing, each in a small real use.

#include "core/events/signal.h"
#include "core/lifetime/bin.h"
#include "core/lifetime/ref.h"

#include <gmock/gmock.h>

#include <optional>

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
        // An observer added during a dispatch isn't told in that dispatch.
        added = signal->addObserver([&] { calls.push_back("added"); });
    });
    self = signal->addObserver([&] {
        calls.push_back("self");
        // Ends the observer while its function is running. The next line still uses what the
        // function has captured, so the signal must keep it until it returns.
        self.end();
        later.end();
    });
    later = signal->addObserver([&] { calls.push_back("never"); });

    signal->dispatch();
    EXPECT_THAT(calls, ElementsAre("first", "self"));

    calls.clear();
    const Subscription last = signal->addObserver([&] {
        calls.push_back("last");
        // Destroys the signal inside its own dispatch, which then must stop before afterTheEnd.
        // The subscriptions outlive the signal and end without it.
        signal.reset();
    });
    const Subscription afterTheEnd = signal->addObserver([&] { calls.push_back("never"); });
    signal->dispatch();
    // "added" is missing because first ran again and assigned a new subscription to it, which
    // ended the old one before its turn.
    EXPECT_THAT(calls, ElementsAre("first", "last"));
}

TEST(Bin, KeepsMemoryUntilItIsEmptiedAndThenAlsoFreesWhatComesMeanwhile) {
    auto inner = std::make_shared<int>();
    const std::weak_ptr<int> watched = inner;
    // The outer pointer's deleter owns inner and puts it into the bin only when it is freed
    // itself, so the same freeAll has to free that as well.
    Bin::put(std::shared_ptr<void>(&inner, [inner = std::move(inner)](void*) mutable { Bin::put(std::move(inner)); }));
    EXPECT_FALSE(watched.expired());
    Bin::freeAll();
    EXPECT_TRUE(watched.expired());
}

TEST(RefDeathTest, StopsWithAClearLineWhenItsObjectHasEnded) {
    std::optional<Referable> object(std::in_place);
    const Ref<Referable> ref = *object;
    object.reset();
    EXPECT_DEATH(static_cast<void>(*ref), "An empty reference was used");
}

} // namespace quintfell
