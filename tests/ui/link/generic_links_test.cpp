/*
 * Asks links of many types for their answers and compares these, written out as text, with what is
 * expected. A link is built from YAML by LinkAnswers; ask() collects the answers, and updates()
 * tells how many updates were requested since it was last read. Tests change the game, the globals
 * or a test timer, let frames() deliver the signals, and then ask again. Log complaints are
 * compared too, so an unexpected warning fails a test.
 */
#include "tests/support/link_answers.h"
#include "tests/support/ui_stage.h"
#include "ui/link/link_type.h"

namespace quintfell {

namespace {

// A clock set by hand. Timer requests refer to it, so a test can move time on or destroy the clock
// under a running timer.
struct ServerTime final : ITimeContext {
    double currentTime() const override { return now; }

    double now = 0;
};

// The timer that link/testprocess hands out. It is shared by the tests of this program, and a
// change is noticed after processChanged is dispatched.
std::optional<UITimerUpdateRequest> process;
Signal processChanged;

// Stands in for a real source of timers. The subject points into process, so it is null while
// process is empty, and missing then answers with a string instead of a timer.
const LinkType<const UITimerUpdateRequest*> UILinkTestProcess{
    .name = "link/testprocess",
    .watch = [](UIQuery& q) { q.watch(processChanged); },
    .subject = [](const UIQuery&) -> const UITimerUpdateRequest* { return process ? &*process : nullptr; },
    .missing = [](UIQuery& q) { q.push("no timer"); },
    .answer = [](auto& timer, UIQuery& q) { q.push(timer); },
};

class GenericLinksTest : public UIStage {
protected:
    using Lines = std::vector<std::string>;

    struct Case {
        std::string_view link;
        std::string_view answer;
        // Left empty, it means that the link must log nothing.
        std::string_view complaint = {};
    };

    GenericLinksTest()
        : UIStage({.canSendSocialRequests = [] { return false; },
                   .canShare = [] { return true; },
                   .canRemap = [] { return false; }}) {
        // The type factory outlives a single test while the fixture is built anew for each one, so
        // the static keeps the type from being registered twice.
        [[maybe_unused]] static const bool once = (UILinkTestProcess.registerIn(TypeFactory::instance()), true);
    }

    static std::string typed(std::string_view link) { return concat("{type: link/", link, "}"); }

    void expectAnswers(std::initializer_list<Case> cases) {
        for (const auto& [link, answer, complaint] : cases) {
            // The archive replaces ^index by 1, so row_^index is read as row_1.
            EXPECT_EQ(LinkAnswers(typed(link), Archive().with("^index", 1)).ask(), answer) << link;
            // Reading the complaints also empties them, so a message counts against the link that
            // caused it.
            EXPECT_EQ(complaints(), complaint.empty() ? Lines() : Lines{std::string(complaint)}) << link;
        }
    }

    // Waits for the next signal of the interface's timer.
    void beat() {
        clock.advance(1000);
        frames();
    }
};

} // namespace

// Of several constants string wins over int, and int over number; -3.9 is cut to -3. A false
// condition gives the opposite vote, so showIfTrue answers hide. An unknown comparison counts as
// false, and an index past the end gives no answer.
TEST_F(GenericLinksTest, ConstantsAndComparisons) {
    expectAnswers({
        {"value, int: 2, string: row_^index", "'row_1'"},
        {"value, int: -3.9, number: 2", "-3"},
        {"value, number: 0.5", "0.5"},
        {"value", "other"},
        {"array, values: [a, 7], index: ^index", "7"},
        {"array, values: [a, 7], index: 2", ""},
        {"compare, operation: less, operand1: ^index, operand2: 1.5, showIfTrue: true", "show"},
        {"compare, operation: less, operand1: 1, operand2: 1, showIfTrue: true", "hide"},
        {"compare, operation: eq, operand1: 1, operand2: 1, disableIfTrue: true", "disable"},
        {"compare, operation: same, showIfTrue: true", "hide"},
        {"if, value: true, hideIfTrue: true, enableIfTrue: true", "hide enable"},
        {"touchscroll, showIfTrue: true", "show"},
    });
}

// Without a condition a stat answers with its number and ignores showIfTrue. Progress is not
// capped: 15 of 10 gives phase 1.5 and 150 percent.
TEST_F(GenericLinksTest, StatsAndProgress) {
    game.stats.updateStatsRealValue("done", 15);
    game.stats.updateStatsRealValue("goal", 10);
    // With nothing to subtract from, the stat reads as 0 rather than -3. It therefore equals the
    // default operand, and as a maximum it yields 0 percent instead of a division by zero.
    game.stats.addStatsLocalDelta("debt", -3);
    expectAnswers({
        {"gamestats, id: done, showIfTrue: true", "15"},
        {"gamestats, id: debt, condition: '==', showIfTrue: true", "show"},
        {"gamestats, id: done, condition: '>', operand: 15, showIfTrue: true", "hide"},
        {"gamestats, condition: '!=', showIfTrue: true", "hide", "E [NumericOpFactory] unknown type: !="},
        {"gameprogress, current: done, maximum: goal, parameter: text", "'15/10'"},
        {"gameprogress, current: done, maximum: goal, parameter: text, template: '{1} of {1}'", "'10 of 10'"},
        {"gameprogress, current: done, maximum: goal, parameter: phase", "1.5"},
        {"gameprogress, current: done, maximum: goal, parameter: percent", "150"},
        {"gameprogress, current: done, maximum: debt, parameter: percent", "0"},
        {"gameprogress, current: goal, maximum: goal, parameter: isComplete, enableIfTrue: true", "enable"},
        {"gameprogress, showIfTrue: true", "", "W [UILinkGameProgress] unknown parameter: "},
    });
}

TEST_F(GenericLinksTest, EachLinkHearsOfItsSubject) {
    // Returns a closure, so the size is published when the case runs and not while the table is
    // being built.
    const auto publish = [this](const char* name, Size size) {
        return [this, name, size] { globals.namedSizes().update(name, size); };
    };
    // Two signals within one frame must still lead to a single update.
    const auto changeTwice = [&] {
        publish("x", {1, 1})();
        publish("x", {100, 30})();
    };
    // The order of the cases matters, as they share the game and the globals. Stat a is 2 after
    // its own case, so a maximum of 8 gives 0.25, and 2 more give 0.5. The lock set by one screen
    // case is released by the next.
    const struct {
        std::string_view link;
        std::string_view before;
        // Halves round upwards: 101*0.5=50.5 becomes 51, and -50.5 becomes -50. Positions are held
        // at 0 or above unless a minimum is given. In a size expression number beats sizename, so
        // the width for x=100 is 4+10-100=-86.
        std::function<void()> change;
        std::string_view after;
    } cases[] = {
        {"flag, name: busy, hideIfTrue: true", "show", [&] { game.namedFlags.setFlag("busy", this); }, "hide"},
        {"gamestats, id: a", "0", [&] { game.stats.addStatsLocalDelta("a", 2); }, "2"},
        {"gameprogress, current: a, maximum: b, parameter: phase", "0", [&] { game.stats.addStatsLocalDelta("b", 8); },
         "0.25"},
        {"gameprogress, current: a, maximum: b, parameter: phase", "0.25",
         [&] { game.stats.addStatsLocalDelta("a", 2); }, "0.5"},
        {"screen, showOn: home", "show", [&] { game.transition.lock(); }, "hide"},
        {"screen, showOn: home, waitTransition: true", "", [&] { game.transition.unlock(); }, "show"},
        {"screen, hideOn: raid", "show", [&] { game.screen = "raid", game.screenSignal.dispatch(); }, "hide"},
        {"gameoption, option: fullscreen, reson: small, hideIfEnable: true", "show",
         [&] { game.toggleFullScreen(), windows->onFullScreen(); }, "'small' hide"},
        {"radio, group: tabs, index: 2, parameter: isSelected, variants: [{number: 1}, {alpha: 0.5, color: 255, "
         "string: b}]",
         "1", [&] { globals.getRadioGroup("tabs").select(2); }, "'b' color:255 alpha:0.5"},
        {"radio, group: tabs, parameter: isAnySelected, enableIfTrue: true", "enable",
         [&] { globals.getRadioGroup("tabs").reset(); }, "disable"},
        {"size, name: bar, dx: 1, dy: -2", "", publish("bar", {101, 30}), "102x28"},
        {"position, sourceSize: bar, coefX: 0.5", "(51,)", [&] { globals.namedSizes().remove("bar"); }, ""},
        {"position, sourceSize: rod, coefX: -0.5, minX: -1000, coefY: -1", "", publish("rod", {101, 30}), "(-50,0)"},
        {"position, sourceSize: rod, coefY: 2, maxY: 40", "(,40)", publish("rod", {101, 30}), "(,40)"},
        {"sizecalculator, dx: 4, widthExpression: [{number: 10, sizename: x}, {}, {sizename: x, negative: true}], "
         "heightExpression: [{sizename: x}]",
         "14x0", changeTwice, "-86x30"},
        {"signal, name: row, suffix: 2, parameter: effect", "", [&] { game.namedSignals.dispatch("row2"); }, "effect"},
    };
    for (const auto& [link, before, change, after] : cases) {
        // Made inside the loop so that the count of updates belongs to this link alone.
        LinkAnswers answers(typed(link));
        EXPECT_EQ(answers.ask(), before) << link;
        change();
        frames();
        EXPECT_EQ(answers.updates(), 1) << link;
        EXPECT_EQ(answers.ask(), after) << link;
    }
    EXPECT_EQ(complaints(), Lines());
}

// A signal is used up by the pass that reports it. The two dispatches give one answer to each of
// the two links, and the next pass finds nothing.
TEST_F(GenericLinksTest, SignalsBetweenTwoPassesAreOneRequest) {
    const LinkAnswers answers("{type: link/signal, name: a, parameter: highlight_in}, "
                              "{type: link/signal, name: a, parameter: highlight_out}");
    game.namedSignals.dispatch("a");
    game.namedSignals.dispatch("a");
    EXPECT_EQ(answers.ask(), "in out");
    EXPECT_EQ(answers.ask(), "");
}

TEST_F(GenericLinksTest, TheErrorScreenDoesWithoutAGame) {
    // Both are switched on so that the answers after withoutGame() differ: cheats turn to hide and
    // fullscreen to its off text.
    game.mayCheat = game.isFullScreen = true;
    expectAnswers({{"gameoption, option: cheats, showIfEnable: true", "show"}});

    withoutGame();
    describe("conf_error_content", "E_MAINTENANCE: {title: text_pause, button: text_again}");
    TestResources::text("text_again", "Again");
    globals.setStatusCode(2);
    // The action sets the direction of the vote: socialRequests is not available, so action hide
    // answers show. A link that cannot do without a game logs an error and gives no answer.
    expectAnswers({
        {"error, parameter: title", "'text_pause'"},
        {"error, parameter: button", "'Again'"},
        {"error, parameter: sound", "", "W [UILinkError] unknown parameter: sound"},
        {"environmentcaps, feature: share", "show"},
        {"environmentcaps, feature: remap, action: enable", "disable"},
        {"environmentcaps, feature: socialRequests, action: hide", "show"},
        {"environmentcaps, feature: share, action: blink", ""},
        {"environmentcaps, feature: fly", "", "W [UILinkEnvironmentCaps] unknown feature: fly"},
        {"gameoption, option: cheats, showIfEnable: true", "hide"},
        {"gameoption, option: fullscreen, resoff: large", "'large'"},
        {"gameoption, option: logout, showIfEnable: true, enableIfTrue: true", "show"},
        {"gameoption, option: fly, showIfEnable: true", "hide"},
        {"gamestats, id: a", "", "E [UILinkGameStats] needs a game, and this screen has none"},
    });
    // No content describes this code, so the link warns and leaves the title unanswered.
    globals.setStatusCode(9);
    expectAnswers({{"error, parameter: title", "", "W [UILinkError] unexpected error: code=9 name=E_9"}});
}

TEST_F(GenericLinksTest, ATimerBeatsOnlyWhileItRuns) {
    const auto timer = [](std::string_view keys) {
        return typed(concat("timer, timeLinks: [{type: link/testprocess, parameter: timer}], ", keys));
    };
    // Replaces the timer and lets the signal arrive. Passing process itself announces the same
    // timer again.
    const auto report = [&](std::optional<UITimerUpdateRequest> request) {
        process = std::move(request);
        processChanged.dispatch();
        frames();
    };
    auto server = std::make_unique<ServerTime>();
    // An end time of 0 counts as no timer, so a beat requests nothing and the button stays
    // enabled.
    report(UITimerUpdateRequest{0, 10'000, *server});
    LinkAnswers answers(concat(timer("parameter: timeLeft, format: {type: time/mmss}"), ", ", timer("parameter: phase"),
                               ", ", timer("disableIfTrue: true")));
    beat();
    EXPECT_EQ(answers.updates(), 0);
    EXPECT_EQ(answers.ask(), "enable");

    // At time 0 an end of 2500 leaves 2500 of 10000, shown as 00:02 with a phase of 1-0.25=0.75.
    // Each of the three links asks for one update.
    report(UITimerUpdateRequest{2500, 10'000, *server});
    EXPECT_EQ(answers.updates(), 3);
    EXPECT_EQ(answers.ask(), "'00:02' 0.75 disable");
    // An unchanged timer must not cause updates.
    report(process);
    EXPECT_EQ(answers.updates(), 0);

    // The timer is 1000 past its end: the time left stops at 00:00, but the phase goes on to
    // 1+0.1=1.1, and the beats continue.
    server->now = 3500;
    beat();
    EXPECT_EQ(answers.updates(), 3);
    EXPECT_EQ(answers.ask(), "'00:00' 1.1 disable");

    // Losing the timer causes one last update for each link, after which the beat no longer
    // reaches them.
    report(std::nullopt);
    expectAnswers({{"testprocess, parameter: timer", "'no timer'"}});
    EXPECT_EQ(answers.updates(), 3);
    beat();
    EXPECT_EQ(answers.updates(), 0);
    EXPECT_EQ(answers.ask(), "enable");

    // 9000-3500=5500 is shown as 00:05. Without a duration the phase stays 0.
    report(UITimerUpdateRequest{9000, std::nullopt, *server});
    EXPECT_EQ(answers.ask(), "'00:05' 0 disable");
    EXPECT_EQ(LinkAnswers(timer("parameter: timeLeft")).ask(), "");
    EXPECT_EQ(complaints(), Lines{"E [UILinkTimer] format is required for parameter: timeLeft"});
    // The request still refers to the destroyed clock; the links must notice this and answer as if
    // there were no timer.
    server.reset();
    EXPECT_EQ(answers.ask(), "enable");
}

TEST_F(GenericLinksTest, ATimeKeeperShowsItsControlAtTheBeatAfterItsDelay) {
    frames();
    const UIControlBase& control =
        *controlsOf(open("elements: [{type: ui/node, links: [{type: link/timekeeper, action: show, delay: 3}]}]"))[0];
    beat();
    // Further frames do not reveal the control; it takes the next beat.
    frames(5);
    EXPECT_FALSE(control.visible());
    beat();
    EXPECT_TRUE(control.visible());
    expectAnswers({{"timekeeper, action: hide", "hide"},
                   {"timekeeper, delay: 1", "show", "W [UILinkTimeKeeper] unknown action: "}});
}

} // namespace quintfell
