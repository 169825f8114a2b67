/*
 * Connects controls to the state of a running game, which the links reach through the context of a
 * ContextQuery. Flags and screens are plain tables that look up everything again in each pass.
 * Signals and stats use classes because they keep something between passes: a signal that waits
 * for its answer, or the stats found in the constructor. Both kinds start to observe when the link
 * is made, and later passes push or vote in answer.
 */
#include "core/events/flags.h"
#include "core/observable/int_lock.h"
#include "core/stats/game_stats.h"
#include "core/text/string_utils.h"
#include "ui/condition/numeric_op.h"
#include "ui/link/generic_links.h"
#include "ui/link/link_type.h"
#include "ui/ui_context.h"

#include <utility>

namespace quintfell {

namespace {

const LinkType<void, ContextQuery> UILinkFlag{
    .name = "link/flag",
    .logName = "UILinkFlag",
    .watch = [](ContextQuery& q) { q.watch(q.context().flags().changed(q.text("name"))); },
    .answer = [](ContextQuery& q) { q.vote(q.context().flags().isSet(q.text("name"))); },
};

const std::vector<UIWord<void, ContextQuery>> SIGNAL_WORDS{
    {"effect", [](ContextQuery& q) { q.push(UIEffectRequest{}); }},
    {"highlight_in", [](ContextQuery& q) { q.push(UIHighlightInRequest{}); }},
    {"highlight_out", [](ContextQuery& q) { q.push(UIHighlightOutRequest{}); }},
};

// Requests an effect of its control. Several signals since the last pass count as one.
class UILinkSignal {
public:
    // The observed name is "name" followed by "suffix", so "coin" and "3" give "coin3". The
    // handler captures this, so the object must stay where it was built.
    explicit UILinkSignal(ContextQuery& q)
        : m_run(findWord(SIGNAL_WORDS, q.word(), nullptr)),
          m_listener(q.context().signals().subscribe(q.text("name") + q.text("suffix"), [this, &link = q.link()] {
              // Set before the request, so that the pass finds the flag whenever it comes.
              m_armed = true;
              link.requestUpdate();
          })) {}

    void answer(ContextQuery& q) {
        // Clears the flag while reading it: a signal is answered once, and a pass with another
        // cause pushes nothing.
        if (std::exchange(m_armed, false))
            m_run(q);
    }

private:
    // m_armed stands before m_listener, so it is initialized before the handler can run and
    // outlives the subscription.
    UIWord<void, ContextQuery>::Run m_run;
    bool m_armed = false;
    Subscription m_listener;
};

// Votes on whether the named screen is the current one. Between two screens there is none.
void voteOnScreen(ContextQuery& q) {
    const bool isBetween = q.context().screenTransitionLock().isLocked();
    if (isBetween && q.boolean("waitTransition"))
        return;
    // During a transition, a "showOn" of "map" is compared with "none" and votes false, while a
    // "showOn" of "none" votes true. If both keys are present, "hideOn" is ignored.
    const std::string_view screen = isBetween ? "none" : q.context().currentScreen();
    if (q.keys().hasKey("showOn"))
        q.vote({.showIfTrue = true}, q.text("showOn") == screen);
    else if (q.keys().hasKey("hideOn"))
        q.vote({.hideIfTrue = true}, q.text("hideOn") == screen);
}

// The answer depends on the lock as well as on the screen, so both are observed.
const LinkType<void, ContextQuery> UILinkScreen{
    .name = "link/screen",
    .logName = "UILinkScreen",
    .watch = [](auto& q) { q.watch(q.context().screenChanged(), q.context().screenTransitionLock().changed()); },
    .answer = voteOnScreen,
};

// Pushes the value of a stat, or votes on it if there is a "condition".
class UILinkGameStats {
public:
    // The condition is parsed once here, while answer reads its "operand" again in every pass.
    explicit UILinkGameStats(ContextQuery& q) {
        if (q.keys().hasKey("condition"))
            m_condition = NumericOpFactory::serialize(q.text("condition"));
        if (const std::string id = q.text("id"); !id.empty()) {
            m_stat = q.context().statsList().accessStats(id);
            q.watch(m_stat->changed());
        }
    }

    void answer(ContextQuery& q) const {
        // Without an "id" the value is 0, which is still pushed or compared with the operand.
        const int value = m_stat ? m_stat->localValue() : 0;
        if (m_condition)
            q.vote(m_condition(value, q.integer("operand")));
        else
            q.push(value);
    }

private:
    NumericOp m_condition = nullptr;
    std::shared_ptr<GameStat> m_stat;
};

struct GameProgress {
    // Multiplies before it divides: for 3 of 4, the percentage is 100 * 3 / 4 = 75. There is no
    // upper limit, so 6 of 4 gives 150. A maximum of 0 or less gives 0, which avoids a division by
    // zero.
    double shareOf(double whole) const { return maximum > 0 ? whole * current / maximum : 0; }

    // UILinkGameProgress fills these fields by position, so current must stay first.
    double current;
    double maximum;
};

void pushProgressText(const GameProgress& progress, ContextQuery& q) {
    q.push(StringUtils::substitute(q.text("template", "{0}/{1}"), progress.current, progress.maximum));
}

// "isComplete" compares the stats directly and doesn't use shareOf. If both are 0, it votes true
// although "percent" gives 0.
const std::vector<UIWord<const GameProgress*, ContextQuery>> PROGRESS_WORDS{
    {"text", pushProgressText},
    {"phase", [](auto& progress, ContextQuery& q) { q.push(progress.shareOf(1)); }},
    {"percent", [](auto& progress, ContextQuery& q) { q.push(progress.shareOf(100)); }},
    {"isComplete", [](auto& progress, ContextQuery& q) { q.vote(progress.maximum <= progress.current); }},
};

// Pushes the progress of one stat towards another.
class UILinkGameProgress {
public:
    explicit UILinkGameProgress(ContextQuery& q)
        : m_run(findWord(PROGRESS_WORDS, q.word(), nullptr)),
          m_current(q.context().statsList().accessStats(q.text("current"))),
          m_maximum(q.context().statsList().accessStats(q.text("maximum"))) {
        q.watch(m_current->changed(), m_maximum->changed());
    }

    void answer(ContextQuery& q) const {
        // The casts are needed because braces allow no implicit conversion from an integer to
        // double.
        m_run({static_cast<double>(m_current->localValue()), static_cast<double>(m_maximum->localValue())}, q);
    }

private:
    UIWord<const GameProgress*, ContextQuery>::Run m_run;
    std::shared_ptr<GameStat> m_current;
    std::shared_ptr<GameStat> m_maximum;
};

} // namespace

void registerGameLinks(TypeFactory& factory) {
    registerTables(
        factory, UILinkFlag, UILinkScreen,
        LinkClass<UILinkSignal, ContextQuery>{"link/signal", "UILinkSignal", "parameter", wordsOf(SIGNAL_WORDS)},
        LinkClass<UILinkGameStats, ContextQuery>{"link/gamestats", "UILinkGameStats"},
        LinkClass<UILinkGameProgress, ContextQuery>{"link/gameprogress", "UILinkGameProgress", "parameter",
                                                    wordsOf(PROGRESS_WORDS)});
}

} // namespace quintfell
