#include "platform/loop/device_loop.h"
#include "tests/support/fake_clock.h"

#include <gmock/gmock.h>

#include <thread>

namespace quintfell {

using namespace std::chrono_literals;

TEST(DeviceLoop, TimersFireOnceInOrderAndNotAfterTheirSubscriptionEnded) {
    DeviceLoop loop;
    std::vector<std::string> calls;
    Subscription ended;
    const Subscription early = loop.callAfter(0ms, [&] {
        calls.push_back("early");
        ended.end();
    });
    const Subscription late = loop.callAfter(20ms, [&] { calls.push_back("late"); });
    ended = loop.callAfter(5ms, [&] { calls.push_back("never"); });
    EXPECT_TRUE(calls.empty());
    loop.run(60ms);
    loop.run(0ms);
    EXPECT_THAT(calls, testing::ElementsAre("early", "late"));
}

// Otherwise, code that starts its timer again for each packet would keep thousands of old timers.
TEST(DeviceLoop, ATimerWhoseSubscriptionHasEndedHoldsNothingAnyMore) {
    FakeClock clock;
    DeviceLoop loop;
    const auto held = std::make_shared<int>();
    Subscription timer;
    for (int i = 0; i < 3; ++i) {
        timer = loop.callAfter(1h, [held] {});
        timer = loop.callAfterRealTime(1h, [held] {});
    }
    EXPECT_EQ(held.use_count(), 2);
    timer.end();
    EXPECT_EQ(held.use_count(), 1);
}

TEST(DeviceLoop, ATimerMayEndItselfAndArmTheNext) {
    FakeClock clock;
    DeviceLoop loop;
    Subscription timer;
    int calls = 0;
    const std::function<void()> again = [&] {
        timer = loop.callAfter(10ms, again);
        ++calls;
    };
    timer = loop.callAfter(10ms, again);
    for (int i = 0; i < 3; ++i) {
        clock.advance(10);
        loop.run(0ms);
    }
    EXPECT_EQ(calls, 3);
    EXPECT_TRUE(timer);
}

TEST(DeviceLoop, TimersFollowTheClockOfATestButThoseOfTheNetworkDoNot) {
    FakeClock clock;
    DeviceLoop loop;
    std::vector<std::string> calls;
    const Subscription soon = loop.callAfter(1ms, [&] { calls.push_back("soon"); });
    const Subscription late = loop.callAfter(1h, [&] { calls.push_back("late"); });
    const Subscription real = loop.callAfterRealTime(1ms, [&] { calls.push_back("real"); });
    const Subscription realLate = loop.callAfterRealTime(1h, [&] { calls.push_back("never"); });
    loop.run(5ms);
    loop.run(0ms);
    EXPECT_THAT(calls, testing::ElementsAre("real"));
    clock.advance(3'600'000);
    loop.run(0ms);
    EXPECT_THAT(calls, testing::ElementsAre("real", "soon", "late"));
}

TEST(DeviceLoop, WaitsItsTimeWithNothingToDoAndServesWhatIsReadyWithNoTimeLeft) {
    DeviceLoop loop;
    const auto start = std::chrono::steady_clock::now();
    loop.run(10ms);
    EXPECT_GE(std::chrono::steady_clock::now() - start, 10ms);

    bool served = false;
    std::thread([&] { loop.postFromAnyThread([&] { served = true; }); }).join();
    loop.run(0ms);
    EXPECT_TRUE(served);
}

TEST(DeviceLoop, APeerThatNeverPausesHoldsTheGameUpForAMomentOnly) {
    DeviceLoop loop;
    const auto start = std::chrono::steady_clock::now();
    const auto passed = [&] { return std::chrono::steady_clock::now() - start; };
    const std::function<void()> next = [&] {
        if (passed() < 5s)
            loop.postFromAnyThread(next);
    };
    next();
    loop.run(0ms);
    EXPECT_LT(passed(), 2s);
}

} // namespace quintfell
