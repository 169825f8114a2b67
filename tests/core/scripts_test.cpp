/*
 * Checks the commands that scripts are made of, the Executor that runs them one after another, and
 * the Juggler that ticks timed items. A command is over when it calls the Finish passed to its
 * start, at once or much later, and only then does the next one begin. The Scripts fixture
 * collects what happens in calls; log makes a command that adds its text there, and take returns
 * the list and empties it. Tests move time on themselves, with juggler->tick and clock.nextFrame.
 */
#include "core/scripts/commands.h"
#include "core/scripts/executor.h"
#include "core/scripts/frame_items.h"
#include "core/scripts/juggler.h"
#include "core/text/concat.h"
#include "tests/support/fake_clock.h"

#include <gmock/gmock.h>

namespace quintfell {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Notes its ticks, its end and its destruction, so that a test sees their order in one list.
class Item : public IAnimable {
public:
    Item(std::vector<std::string>& calls, std::string name, int ticks = 1000)
        : m_calls(calls), m_name(std::move(name)), m_ticksLeft(ticks) {}
    ~Item() override { m_calls.push_back("~" + m_name); }

    bool tick() override {
        m_calls.push_back(m_name);
        // True tells the juggler that the item has finished, here in tick number ticks; done and
        // the release follow.
        return --m_ticksLeft == 0;
    }

    void done() override { m_calls.push_back(m_name + " done"); }

private:
    std::vector<std::string>& m_calls;
    std::string m_name;
    int m_ticksLeft;
};

template <class Script>
std::shared_ptr<ICommand> scriptOf(auto... commands) {
    return std::make_shared<Script>(Commands{commands...});
}

// Destroys the executor that runs it, and then finishes as usual.
class CmdEndOwner : public ICommand {
public:
    explicit CmdEndOwner(std::unique_ptr<Executor>& owner) : m_owner(owner) {}

    void start(Finish finish) override {
        // The executor is gone after this line, but the command still writes a member and calls
        // finish, so whoever runs it must keep it alive until start returns.
        m_owner.reset();
        m_isOver = true;
        finish();
    }

    std::string toString(const std::string&) const override { return reportInstance("CmdEndOwner", m_isOver); }

private:
    std::unique_ptr<Executor>& m_owner;
    bool m_isOver = false;
};

struct Scripts : testing::Test {
    std::shared_ptr<ICommand> log(const std::string& text) {
        return std::make_shared<CmdCustom>([this, text] { calls.push_back(text); }, text);
    }

    std::vector<std::string> take() { return std::exchange(calls, {}); }

    FakeClock clock;
    // Declared before the juggler and so destroyed after it, because items that are let go at the
    // end still write here.
    std::vector<std::string> calls;
    std::unique_ptr<Juggler> juggler = std::make_unique<Juggler>();
    std::unique_ptr<Executor> executor = std::make_unique<Executor>("Test");
};

} // namespace

TEST_F(Scripts, JugglerTicksFromTheLastItemAndLetsFinishedOnesGo) {
    const Subscription ticked = juggler->tickSignal().addObserver([&] { calls.push_back("ticked"); });
    juggler->start(std::make_shared<Item>(calls, "A"));
    juggler->start(std::make_shared<Item>(calls, "B", 1));
    juggler->start(std::make_shared<Item>(calls, "C"));
    EXPECT_EQ(juggler->debug_report(), "Juggler(0,3)");
    juggler->tick();
    // B leaves in the middle of the round, and A still gets its tick. The signal comes after all
    // items.
    EXPECT_THAT(take(), ElementsAre("C", "B", "B done", "~B", "A", "ticked"));

    // The call is made in the next tick, and D, which it starts, gets its first tick only in the
    // one after that.
    juggler->start(std::make_shared<DelayedCall>(0, [&] { juggler->start(std::make_shared<Item>(calls, "D")); }));
    juggler->tick();
    EXPECT_THAT(take(), ElementsAre("C", "A", "ticked"));
    juggler->tick();
    EXPECT_THAT(take(), ElementsAre("D", "C", "A", "ticked"));
}

TEST_F(Scripts, JugglerMayEndInItsOwnTickAndMakesNoWaitingCall) {
    juggler->start(std::make_shared<DelayedCall>(3, [&] { calls.push_back("never"); }));
    // A delay of 2 is over in the third tick, so the juggler is destroyed while it ticks. The
    // delay of 3 would be over one tick later and falls away.
    juggler->start(std::make_shared<DelayedCall>(2, [&] { juggler.reset(); }));
    juggler->tick();
    juggler->tick();
    EXPECT_TRUE(juggler);
    juggler->tick();
    EXPECT_FALSE(juggler);
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(Scripts, DelayedCallFallsAwayWithItsOwner) {
    auto owner = std::make_unique<Referable>();
    // The wrapped function checks the owner at each call and does nothing once it has ended.
    const auto call = whileAlive(*owner, [&](const std::string& text) { calls.push_back(text); });
    call("first");
    owner.reset();
    call("never");
    EXPECT_THAT(calls, ElementsAre("first"));
}

TEST_F(Scripts, FadeLeadsFromAlphaToAlphaAndOutlivesWhatItFades) {
    struct Fader : Referable, IWithAlpha {
        explicit Fader(std::vector<std::string>& calls) : calls(calls) {}
        void setAlpha(double alpha) override { calls.push_back(concat(alpha)); }
        void setVisible(bool visible) override { calls.push_back(visible ? "visible" : "hidden"); }
        std::vector<std::string>& calls;
    };
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            juggler->tick();
            clock.nextFrame();
        }
    };
    auto fader = std::make_unique<Fader>(calls);
    juggler->start(std::make_shared<FadeEffect>(*fader, 1, 0, 4, false, [&] { calls.push_back("over"); }));
    EXPECT_THAT(take(), ElementsAre("visible", "1"));
    run(10);
    // Each tick shows the alpha of the current frame, beginning with 1 at frame 0. When the fade
    // is over, the final alpha is set once more, and as it is 0, the fader is hidden before the
    // callback comes.
    EXPECT_THAT(take(), ElementsAre("1", "0.75", "0.5", "0.25", "0", "0", "hidden", "over"));

    juggler->start(std::make_shared<FadeEffect>(*fader, 0, 1, 1, true, [&] { calls.push_back("over"); }));
    fader.reset();
    // Drops what the effect did to the fader on its creation, while the fader was still there.
    take();
    run(10);
    // The alpha has nowhere to go any more, but the callback must still come, or whoever waits for
    // the fade would wait forever.
    EXPECT_THAT(take(), ElementsAre("over"));
}

TEST_F(Scripts, ExecutorRunsCommandsInOrderWithoutNesting) {
    executor->addCommand(log("at once"));
    EXPECT_THAT(take(), ElementsAre("at once"));
    EXPECT_TRUE(executor->idle());

    // Holds back all that follows until the tick, so that the whole queue is then run in one go.
    executor->addCommand(std::make_shared<CmdPause>(*juggler, 0));
    for (int i = 0; i < 100'000; ++i) // would overflow the stack if each command started the next one
        executor->addCommand(std::make_shared<CmdCustom>([] {}));
    executor->addCommand(std::make_shared<CmdCustom>([&] {
        // Goes to the end of the queue and isn't run inside the command that adds it, hence "last"
        // before "added".
        executor->addCommand(log("added"));
        calls.push_back("adding");
    }));
    executor->addCommand(log("last"));
    EXPECT_THAT(calls, IsEmpty());
    juggler->tick();
    EXPECT_THAT(calls, ElementsAre("adding", "last", "added"));
    EXPECT_TRUE(executor->idle());
}

TEST_F(Scripts, CommandsCompose) {
    Signal signal;
    bool isReady = false;
    int finished = 0;
    Finish lastFinish;
    // Runs until the first parallel group that has to wait. An empty group is over at once, and a
    // CmdIIF without a second branch is skipped when its condition is false.
    executor->addCommand(std::make_shared<CmdSequential>(Commands{
        log("start"),
        std::make_shared<CmdParallel>(),
        std::make_shared<CmdParallel>(Commands{
            std::make_shared<CmdPause>(*juggler, 1),
            log("parallel"),
            CmdCustomScript::fromFuncAndSignal([&] { calls.push_back("function"); }, signal),
        }),
        std::make_shared<CmdIIF>([&] { return isReady; }, log("wrong")),
        std::make_shared<CmdIIF>([&] { return !isReady; }, log("right"), log("wrong")),
        std::make_shared<CmdWaitCondition>([&] { return isReady; }, signal),
        std::make_shared<CmdPauseMs>(*juggler, 100),
        std::make_shared<CmdCustomScript>([&](const Finish& finish) { lastFinish = finish; }),
        std::make_shared<CmdCustom>([&] { ++finished; }),
    }));
    EXPECT_THAT(take(), ElementsAre("start", "parallel", "function"));
    // Ends the child that waits for the signal, but the group also waits for its pause of 1, which
    // is over in the second tick.
    signal.dispatch();
    juggler->tick();
    EXPECT_THAT(take(), IsEmpty());
    juggler->tick();
    EXPECT_THAT(take(), ElementsAre("right"));

    // The condition is still false, so the command checks it and goes on waiting for the next
    // dispatch.
    signal.dispatch();
    isReady = true;
    signal.dispatch();
    // One millisecond short of the pause of 100, so the command that fills lastFinish hasn't
    // started yet.
    clock.nextFrame(99);
    juggler->tick();
    EXPECT_FALSE(lastFinish.awaited());
    clock.nextFrame(1);
    juggler->tick();
    EXPECT_TRUE(lastFinish.awaited());

    lastFinish();
    // A second call has no effect; otherwise the command behind it might run twice.
    lastFinish();
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(executor->idle());
}

TEST_F(Scripts, NothingFollowsAfterAScriptEndedItsOwner) {
    const auto endOwner = [this] { return std::make_shared<CmdEndOwner>(executor); };
    const auto pause = [this] { return std::make_shared<CmdPause>(*juggler, 1); };
    // The owner ends at different depths: alone, in a sequence, beside a pause that is still
    // running, and after a pause.
    const std::function<std::shared_ptr<ICommand>()> scripts[] = {
        endOwner,
        [&] { return scriptOf<CmdSequential>(endOwner(), log("never")); },
        [&] { return scriptOf<CmdParallel>(pause(), endOwner(), log("never")); },
        [&] { return scriptOf<CmdSequential>(pause(), endOwner(), log("never")); },
    };
    // The second round puts a pause in front, so that the script is started from a juggler tick
    // and not from inside addCommand.
    for (const bool isStartedLater : {false, true})
        for (const auto& script : scripts) {
            executor = std::make_unique<Executor>("Test");
            if (isStartedLater)
                executor->addCommand(pause());
            executor->addCommand(std::make_shared<CmdSequential>(Commands{script(), log("never")}));
            // A script that runs at once has already destroyed the executor here.
            if (executor)
                executor->addCommand(log("never"));
            // At most two pauses run in turn, each over in its second tick, so five ticks are
            // enough.
            for (int i = 0; i < 5; ++i)
                juggler->tick();
            EXPECT_FALSE(executor);
            EXPECT_THAT(calls, IsEmpty());
        }
}

TEST_F(Scripts, ScriptPlayerIsAFrameItem) {
    // The script begins as soon as the juggler takes the player, before any tick.
    juggler->start(std::make_shared<ScriptPlayer>(
        Commands{log("at once"), std::make_shared<CmdPause>(*juggler, 0), log("after the pause")}, "Intro"));
    EXPECT_THAT(take(), ElementsAre("at once"));
    juggler->tick();
    EXPECT_THAT(take(), ElementsAre("after the pause"));
    juggler->tick();
    EXPECT_EQ(juggler->debug_report(), "Juggler(0,0)");
}

TEST_F(Scripts, ReportsShowWhatRunsAndWaits) {
    EXPECT_EQ(executor->debug_report(), "Test: <empty>");
    bool answer = true;
    const auto choice = std::make_shared<CmdIIF>([&] { return answer; }, std::make_shared<CmdPause>(*juggler, 5));
    const auto group = std::make_shared<CmdParallel>(Commands{choice});
    executor->addCommand(std::make_shared<CmdSequential>(Commands{std::make_shared<CmdPause>(*juggler, 10), group}));
    // Until the condition has been asked, the report shows both branches, with null for the
    // missing one.
    EXPECT_TRUE(executor->debug_report().ends_with("null)))\n ")) << "nothing waits";
    executor->addCommand(log("hit,other"));
    EXPECT_EQ(executor->debug_report(), "Test:\n"
                                        " CmdSequential(\n"
                                        "  CmdPause(10),\n"
                                        "  CmdParallel(\n"
                                        "   CmdIIF(\n"
                                        "    true:\n"
                                        "     CmdPause(5),\n"
                                        "    false:\n"
                                        "     null)))\n"
                                        " CmdCustom(hit,other)");
    // The pause of 10 is over in the eleventh tick. It then disappears from the report, and the
    // CmdIIF shows only the branch it has chosen.
    for (int i = 0; i < 12; ++i)
        juggler->tick();
    EXPECT_EQ(executor->debug_report(), "Test:\n"
                                        " CmdSequential(\n"
                                        "  CmdParallel(\n"
                                        "   CmdIIF(was true\n"
                                        "    CmdPause(5))))\n"
                                        " CmdCustom(hit,other)");
    EXPECT_THAT(Executor::debug_executors(), ElementsAre(executor.get()));
}

TEST_F(Scripts, ACommandThatReportsItsEndWhenItIsLetGoStartsNothingInAnExecutorThatEnds) {
    struct Reporter final : ICommand {
        // Calls finish while the executor is letting its commands go. This would normally start
        // the next command, which must not happen any more.
        ~Reporter() override { m_finish(); }
        void start(Finish finish) override { m_finish = std::move(finish); }
        std::string toString(const std::string&) const override { return {}; }
        Finish m_finish;
    };
    executor->addCommand(std::make_shared<CmdSequential>(Commands{std::make_shared<Reporter>(), log("never")}));
    executor->addCommand(log("never"));
    executor.reset();
    EXPECT_THAT(take(), IsEmpty());
}

TEST_F(Scripts, AParallelCommandKeepsAChildThatHasFinished) {
    Finish finish;
    auto child = std::make_shared<CmdCustomScript>([&](Finish given) { finish = std::move(given); });
    const std::weak_ptr<ICommand> watched = child;
    // The child is moved in, so watched shows whether the group still holds it. The pause keeps
    // the group itself running after the child has finished.
    executor->addCommand(
        std::make_shared<CmdParallel>(Commands{std::move(child), std::make_shared<CmdPause>(*juggler, 5)}));
    finish();
    EXPECT_FALSE(watched.expired());
}

} // namespace quintfell
