/*
 * Checks timers against a fake clock that the tests move by hand, so that no result depends on
 * real time. RealTimer notices a change of the clock only after the clock's nextFrame, whereas
 * SynchroTimer reads it in its own nextFrame. The timer tests are sequences in which each
 * expectation builds on the state left by the steps before it, so their steps can't be reordered.
 */
#include "core/timers/timers.h"
#include "core/timers/timestamp.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

#include <cmath>

namespace quintfell {

TEST(Timers, GoFromNotStartedOverRunningToFinished) {
    FakeClock clock;
    FramePhaseTimer timer;
    const auto expect = [&](bool started, bool busy, bool finished, std::int64_t rest, std::int64_t since,
                            double phase) {
        EXPECT_EQ(timer.started(), started);
        EXPECT_EQ(timer.busy(), busy);
        EXPECT_EQ(timer.finished(), finished);
        EXPECT_EQ(timer.timeRest(), rest);
        EXPECT_EQ(timer.time(), since);
        EXPECT_EQ(timer.phase(), phase);
        EXPECT_EQ(timer.elapsed(), started ? timer.total() - rest : 0);
    };
    expect(false, false, false, 0, 0, 0);

    timer.start(4);
    expect(true, true, false, 4, 0, 0);
    clock.nextFrame();
    timer.pause(); // the next frame doesn't count
    clock.nextFrame();
    // Two frames have passed, but one was paused: 4 - 1 = 3 remain and the phase is 1 / 4.
    expect(true, true, false, 3, 0, 0.25);
    for (int i = 0; i < 3; ++i)
        clock.nextFrame();
    expect(true, true, true, 0, 0, 1); // in the frame in which the time is up, the timer is both busy and finished
    clock.nextFrame();
    expect(true, false, true, 0, 1, 1);

    timer.start(0);
    expect(true, true, true, 0, 0, 1);
    // A negative duration counts as none: as with start(0), the timer is finished in the very
    // frame in which it starts.
    timer.start(-5);
    expect(true, true, true, 0, 0, 1);
    timer.stop();
    timer.pause();
    expect(false, false, false, 0, 0, 0);
}

TEST(Timers, CountMillisecondsOfTheFramesBeyondThoseOfManyDays) {
    FakeClock clock;
    RealTimer timer;
    timer.start(1000);
    clock.advance(5000);
    EXPECT_FALSE(timer.finished()) << "time stands still during a frame";
    clock.nextFrame(0);
    // time() counts from the end of the duration: 5000 - 1000 = 4000.
    EXPECT_EQ(timer.time(), 4000);

    clock.nextFrame(60LL * 24 * 60 * 60 * 1000);
    timer.start(1000);
    clock.nextFrame(-500); // time doesn't run backwards when the clock is set back
    EXPECT_EQ(timer.timeRest(), 1000);
    clock.nextFrame(1000);
    EXPECT_TRUE(timer.finished());
}

TEST(Timers, AMomentIsWholeAndNeverNegative) {
    const std::pair<double, const char*> cases[] = {
        {1798327588123.7, "1798327588123"}, {-5, "0"}, {std::nan(""), "0"}, {1e300, "0"}};
    for (const auto& [milliseconds, text] : cases)
        EXPECT_EQ(timeToString(timeFromNumber(milliseconds)), text);
    EXPECT_EQ(timeToString({}), "(null)");
}

TEST(SynchroTimer, GoesAtItsOwnSpeedAndBackByOneStep) {
    FakeClock clock;
    SynchroTimer time(SynchroTimer::Unit::MILLISECONDS, 0, 100);
    const auto expect = [&](std::int64_t now, std::int64_t delta) {
        EXPECT_EQ(time.time(), now);
        EXPECT_EQ(time.delta(), delta);
    };
    time.nextFrame();
    expect(101, 100); // the clock has gone further, but a step is limited to 100
    time.setSpeed(0.5);
    clock.advance(41);
    // 41 ms at half speed are 20.5, rounded to 21, and 101 + 21 = 122.
    time.nextFrame();
    expect(122, 21);
    clock.advance(50);
    time.skip();
    time.adjust();
    expect(122, 0);

    clock.advance(10);
    time.nextFrame();
    // Takes back the last step, 10 * 0.5 = 5, from 127 to 122. A second revert in a row is refused
    // with an error in the log.
    time.revert();
    expect(122, 0);
    Log log;
    time.revert();
    EXPECT_THAT(log.take(), testing::ElementsAre("E [SynhroTimer][revert] m_impossibleRevert == true "));

    clock.advance(50);
    time.setTime(7);
    time.adjust();
    expect(7, 0);
    // init changes the unit and the step but keeps the time: 7 + 5 * 2 = 17.
    time.init(SynchroTimer::Unit::FRAMES, 5);
    time.setSpeed(2);
    time.nextFrame();
    expect(17, 10);
}

} // namespace quintfell
