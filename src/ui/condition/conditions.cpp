/*
 * Defines the built-in conditions and registers each under the name used in descriptions. Those
 * that only look at the game are table rows, which pair a function that subscribes with one that
 * reads the value. Combinations own other conditions and pass their calls on. The remaining
 * classes keep a stat, a delay or a flag that stays set, and notify their owner when the result
 * may have changed.
 */
#include "ui/condition/conditions.h"

#include "core/events/named_signals.h"
#include "core/logger/logger.h"
#include "core/observable/int_lock.h"
#include "core/scripts/juggler.h"
#include "core/stats/game_stats.h"
#include "core/text/concat.h"
#include "core/timers/timers.h"
#include "graphics/node_anchors.h"
#include "ui/condition/condition.h"
#include "ui/condition/numeric_op.h"
#include "ui/window/ui_dispatcher.h"

#include <algorithm>
#include <utility>

namespace quintfell {

namespace {

// Conditions that only look at the game

void watchWindowStack(ICondition& self, UIContext&, const Archive&) {
    // Without a dispatcher at this moment nothing is watched, although each check looks for the
    // dispatcher again.
    if (UIDispatcher* windows = UIDispatcher::instance())
        self.watch(windows->anyWindowOpenedChanged());
}

// A missing dispatcher counts as no open window, so a condition with "value" false is then true.
bool isAnyWindowOpened() {
    return UIDispatcher::instance() && UIDispatcher::instance()->anyWindowOpened();
}

void watchAnchor(ICondition& self, UIContext& game, const Archive& keys) {
    self.hold(game.anchors().subscribe(keys.getString("name"), self.notifier()));
}

bool isAnchorAsAsked(UIContext& game, const Archive& keys) {
    // With "active" false the condition is true while no anchor has this name.
    return (game.anchors().findFirst(keys.getString("name")) != nullptr) == keys.getBool("active", true);
}

// isOnScreen depends on both the screen and the lock. Without the second signal, the owner
// wouldn't hear that a transition has ended.
void watchScreen(ICondition& self, UIContext& game, const Archive&) {
    self.watch(game.screenChanged());
    self.watch(game.screenTransitionLock().changed());
}

bool isOnScreen(UIContext& game, const Archive& keys) {
    // While the lock is held the result is false, even if the current screen already has the right
    // name.
    return game.screenTransitionLock().isFree() && game.currentScreen() == keys.getString("screen");
}

constexpr ConditionType LOOKED_UP_CONDITIONS[] = {
    {"condition/anyWindowOpened", watchWindowStack,
     [](UIContext&, const Archive& keys) { return isAnyWindowOpened() == keys.getBool("value", true); }},
    {"condition/anchor", watchAnchor, isAnchorAsAsked},
    {"condition/screen", watchScreen, isOnScreen},
};

// Conditions that consist of others

struct Combination {
    std::string_view name;
    std::string_view logName;
    bool (*holds)(const Conditions&);
};

// Without elements, "and" and "noneof" are true and "or" is false.
constexpr Combination COMBINATIONS[] = {
    {"condition/and", "ConditionAnd", ConditionUtils::check},
    {"condition/or", "ConditionOr", [](auto& all) { return std::ranges::any_of(all, &ICondition::check); }},
    {"condition/noneof", "ConditionNoneOf", [](auto& all) { return std::ranges::none_of(all, &ICondition::check); }},
};

// Combines several conditions. It stops reading at the first invalid one.
class ConditionCombinator final : public ICondition {
public:
    ConditionCombinator(const Combination& type, const Archive& keys) : m_type(type) {
        for (const Archive& entry : keys.getDescs("elements")) {
            auto element = entry.createObject<ICondition>();
            if (!element) {
                Logger::error(concat("[", type.logName, "][failed to parse element][", entry.getString("type"), "]"));
                // The elements read so far stay in use. If the second of three is invalid, only
                // the first one counts. Leaving here also avoids a second error about an empty
                // list.
                return;
            }
            m_elements.push_back(std::move(element));
        }
        if (m_elements.empty())
            Logger::error(concat("[", type.logName, "][no elements found]"));
    }

    bool check() const override { return m_type.holds(m_elements); }

private:
    // A call from any element goes on to the owner, even if the combined result is the same as
    // before. The owner has to call check to find out.
    void onInit() override { ConditionUtils::init(m_elements, notifier()); }

    // A reference is enough, because the rows of COMBINATIONS exist for the whole run of the
    // program.
    const Combination& m_type;
    Conditions m_elements;
};

// Conditions with a state of their own

class ConditionStatsLocalValue final : public ICondition {
public:
    ConditionStatsLocalValue(const Archive& keys, UIContext& game)
        : m_stat(game.statsList().accessStats(keys.getString("name"))),
          m_compare(NumericOpFactory::serialize(keys.getString("op"))),
          m_value(keys.getInteger("value")) {
        watch(m_stat->changed());
    }

    // The stat is the first operand and the value from the description the second, which matters
    // for comparisons that aren't symmetric.
    bool check() const override { return m_compare(m_stat->localValue(), m_value); }

private:
    std::shared_ptr<GameStat> m_stat;
    NumericOp m_compare;
    int m_value;
};

// True when another condition has been true for some frames without a break.
class ConditionTimer final : public ICondition {
public:
    ConditionTimer(const Archive& keys, UIContext& game)
        : m_juggler(game.juggler()),
          m_duration(keys.getInteger("durationFrames")),
          m_inner(
              ConditionUtils::parseOrTrue(keys, "condition", "[ConditionTimer] failed to serialize sub-condition")) {}

    // The inner condition is asked again, because it may have turned false before its callback has
    // stopped the delay.
    bool check() const override { return m_inner->check() && m_delay.finished(); }

private:
    void onInit() override {
        // The inner init may already run this callback, and the owner may destroy the timer in it.
        // The callback is therefore bound to the life of the timer.
        const auto follow = whileAlive(*this, [this] { m_inner->check() ? startDelay() : stopDelay(); });
        m_inner->init(follow);
        // init doesn't have to call back, so the first value is read here. If it did call back, a
        // delay that has started simply goes on.
        follow();
    }

    void startDelay() {
        // The inner condition may call back repeatedly while it stays true. Starting again each
        // time would keep pushing the end of the delay away.
        if (m_delay.started() || !m_juggler)
            return;
        m_delay.start(m_duration);
        m_ticks = m_juggler->tickSignal().addObserver([this] { tick(); });
        // Checks at once, so a delay that is already finished doesn't wait for the next tick.
        tick();
    }

    void stopDelay() {
        // Has to be read before the delay is stopped. The owner is only told if the delay had
        // finished, because before that the condition was false anyway.
        const bool hasHeld = m_delay.finished();
        m_ticks.end();
        m_delay.stop();
        if (hasHeld)
            notify();
    }

    void tick() {
        if (!m_delay.finished())
            return;
        // Unsubscribes before notifying, so the owner is called once for each finished delay, and
        // no member is touched after a call that may destroy the timer.
        m_ticks.end();
        notify();
    }

    Ref<Juggler> m_juggler;
    int m_duration;
    FrameTimer m_delay;
    std::unique_ptr<ICondition> m_inner;
    Subscription m_ticks;
};

// True when a window with this name was about to open. With "prevent" such windows don't open as long as the condition
// lives.
class ConditionWindowOpening final : public ICondition {
public:
    ConditionWindowOpening(const Archive& keys, UIContext&)
        : m_name(keys.getString("name")), m_prevent(keys.getBool("prevent")) {
        // The hook sees the name of each window that is about to open. Other names are let through
        // without setting the flag.
        if (UIDispatcher* windows = UIDispatcher::instance())
            hold(windows->addWindowOpeningHook([this](std::string_view name) { return name != m_name || trigger(); }));
    }

    bool check() const override { return m_triggered; }

private:
    // Returns whether the window may open.
    bool trigger() {
        // Copied before notify, because the owner may destroy this condition in that call and
        // m_prevent would be gone.
        const bool mayOpen = !m_prevent;
        // Only the first matching window notifies the owner. Later ones still get the same answer
        // for as long as the hook exists.
        if (!std::exchange(m_triggered, true))
            notify();
        return mayOpen;
    }

    std::string m_name;
    bool m_prevent;
    bool m_triggered = false;
};

// True when a named signal has fired while the filter was true.
class ConditionSignal final : public ICondition {
public:
    ConditionSignal(const Archive& keys, UIContext& game)
        : m_signals(game.signals()), m_name(keys.getString("signal")) {
        if (m_name.empty())
            Logger::error("[ConditionSignal][no signal specified]");
        m_filter = ConditionUtils::parseOrTrue(keys, "filter", "[ConditionSignal] failed to create filter");
        // The filter may call validate during this line. m_listener already exists by then, and
        // without an owner validate doesn't connect it.
        m_filter->init([this] { validate(); });
    }

    bool check() const override { return m_triggered; }

private:
    // From here on there is an owner, so listening can begin if the filter is already true.
    void onInit() override { validate(); }

    // If the signal itself makes the filter true, it doesn't count, because the listener is added during its dispatch.
    void validate() {
        // Listening needs an owner, a signal name, living signals and a true filter, and it ends
        // for good once the condition has triggered. Each change of the filter evaluates this
        // again.
        const bool listens = hasOwner() && !m_triggered && !m_name.empty() && m_signals && m_filter->check();
        m_listener.safeReconnect(listens ? &m_signals->observable(m_name) : nullptr);
    }

    void onSignal() {
        // The filter may have turned false without having called back yet, so it is asked once
        // more.
        if (!m_filter->check())
            return;
        // The flag has to be set before validate, which then drops the listener, and before
        // notify, so that the owner sees a true check. notify comes last because it may destroy
        // the condition.
        m_triggered = true;
        validate();
        notify();
    }

    Ref<NamedSignals> m_signals;
    std::string m_name;
    bool m_triggered = false;
    std::unique_ptr<ICondition> m_filter;
    SignalSubscription m_listener{[this] { onSignal(); }};
};

// Gives the constructors that take the keys and the game the form of a ConditionCreator.
template <class Condition>
std::unique_ptr<ICondition> createCondition(const Archive& keys, UIContext& game) {
    return std::make_unique<Condition>(keys, game);
}

} // namespace

void registerConditions(TypeFactory& factory) {
    for (const ConditionType& type : LOOKED_UP_CONDITIONS)
        type.registerIn(factory);
    // The creators keep a reference to their row, which the static table allows. The game isn't
    // passed on, because the elements get it from their own archives.
    for (const Combination& type : COMBINATIONS)
        registerCondition(factory, type.name, [&type](const Archive& keys, UIContext&) {
            return std::make_unique<ConditionCombinator>(type, keys);
        });
    registerCondition(factory, "condition/statsLocalValue", createCondition<ConditionStatsLocalValue>);
    registerCondition(factory, "condition/timer", createCondition<ConditionTimer>);
    registerCondition(factory, "condition/windowOpening", createCondition<ConditionWindowOpening>);
    registerCondition(factory, "condition/signal", createCondition<ConditionSignal>);
}

} // namespace quintfell
