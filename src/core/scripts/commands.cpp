/*
 * Implements the steps of scripts, which may end at once or many frames later. Each command passes
 * its Finish, or a part of it for an inner command, to whatever will end it: a called function, an
 * observer or an item of the juggler. Several callbacks hold a bare pointer to their command,
 * which must therefore stay in memory until it has ended. The descriptions follow the progress, so
 * a running script shows what is still to come.
 */
#include "core/scripts/commands.h"

#include "core/scripts/frame_items.h"
#include "core/text/concat.h"
#include "core/timers/timers.h"

#include <algorithm>
#include <span>
#include <utility>

namespace quintfell {

namespace {

// Describes the inner commands of another command, each on its own line.
std::string listed(std::span<const std::shared_ptr<ICommand>> commands, const std::string& indent) {
    std::string text;
    for (const auto& command : commands)
        text += concat(text.empty() ? "" : ",", indent, command->toString(indent));
    return text.empty() ? indent : text;
}

class Delay final : public IAnimable {
public:
    // The time runs from the creation of the item, not from its first tick.
    Delay(std::int64_t milliseconds, Finish finish) : m_finish(std::move(finish)) { m_timer.start(milliseconds); }

    bool tick() override { return m_timer.finished(); }

    void done() override { m_finish(); }

private:
    RealTimer m_timer;
    Finish m_finish;
};

class FuncAndSignal final : public ICommand {
public:
    FuncAndSignal(std::function<void()> function, IObservable& signal)
        : m_function(std::move(function)), m_signal(signal) {}

    void start(Finish finish) override {
        // Subscribes before the function runs, or a signal fired during the function would be
        // missed and the command would never end.
        m_subscription = m_signal.addObserver([this, finish] {
            m_subscription.end();
            finish();
        });
        std::exchange(m_function, nullptr)();
    }

    std::string toString(const std::string&) const override { return reportInstance("CmdCustomScript"); }

private:
    std::function<void()> m_function;
    IObservable& m_signal;
    Subscription m_subscription;
};

} // namespace

void CmdSequential::start(Finish finish) {
    m_finish = std::move(finish);
    startNext();
}

void CmdSequential::startNext() {
    // The size is compared anew after each command, so commands added meanwhile also run. The
    // index advances before start() runs, because a command that ends at once calls startNext()
    // again from inside it.
    if (m_started == m_sequence.size())
        m_finish();
    else if (m_finish.awaited())
        m_sequence[m_started++]->start(m_finish.part([this] { startNext(); }));
}

std::string CmdSequential::toString(const std::string& indent) const {
    // Begins with the command started last: after two of four have started, it lists the last
    // three.
    const std::size_t current = m_started > 0 ? m_started - 1 : 0;
    return reportInstance("CmdSequential", listed(std::span(m_sequence).subspan(current), indent + " "));
}

void CmdParallel::start(Finish finish) {
    // Without commands, onFinished() would never be called, so the end must be reported here.
    if (m_pending.empty())
        return finish();
    m_finish = finish;
    // Loops over a copy, because a command that ends within its start() is erased from m_pending
    // during the loop.
    for (const auto& command : Commands(m_pending))
        if (finish.awaited())
            command->start(finish.part([this, started = command.get()] { onFinished(started); }));
}

void CmdParallel::onFinished(const ICommand* command) {
    const auto place = std::ranges::find_if(m_pending, [command](const auto& one) { return one.get() == command; });
    m_finished.push_back(std::move(*place));
    m_pending.erase(place);
    if (m_pending.empty())
        m_finish();
}

std::string CmdParallel::toString(const std::string& indent) const {
    return reportInstance("CmdParallel", listed(m_pending, indent + " "));
}

void CmdCustom::start(Finish finish) {
    std::exchange(m_function, nullptr)();
    finish();
}

std::string CmdCustom::toString(const std::string&) const {
    return reportInstance("CmdCustom", m_details);
}

std::shared_ptr<ICommand> CmdCustomScript::fromFuncAndSignal(std::function<void()> function, IObservable& signal) {
    return std::make_shared<FuncAndSignal>(std::move(function), signal);
}

void CmdCustomScript::start(Finish finish) {
    // Moving the script out empties the member, and what the script captured is released once the
    // call returns.
    std::exchange(m_script, nullptr)(std::move(finish));
}

std::string CmdCustomScript::toString(const std::string&) const {
    return reportInstance("CmdCustomScript", m_details);
}

void CmdIIF::start(Finish finish) {
    // Kept for toString(), so that a description doesn't evaluate the condition again.
    m_answer = m_condition();
    // The chosen command gets the Finish itself, not a part, so its end is also the end of this
    // command.
    if (const auto& chosen = *m_answer ? m_ifTrue : m_ifFalseOrNull)
        chosen->start(std::move(finish));
    else
        finish();
}

std::string CmdIIF::toString(const std::string& indent) const {
    const std::string inner = indent + " ";
    const auto branch = [&](const auto& command, const std::string& at) {
        return at + (command ? command->toString(at) : "null");
    };
    // Once the answer is known, only the chosen branch is described. Before that, both are.
    if (m_answer)
        return reportInstance("CmdIIF", concat(*m_answer ? "was true" : "was false",
                                               branch(*m_answer ? m_ifTrue : m_ifFalseOrNull, inner)));
    return reportInstance("CmdIIF", concat(inner, "true:", branch(m_ifTrue, inner + " ")),
                          concat(inner, "false:", branch(m_ifFalseOrNull, inner + " ")));
}

void CmdWaitCondition::start(Finish finish) {
    // Checked before subscribing, because a condition that is already true might get no further
    // signal.
    if (m_condition())
        return finish();
    m_subscription = m_checkSignal.addObserver([this, finish] {
        if (!m_condition())
            return;
        // Ended before finish(), so that later signals don't evaluate the condition of an ended
        // command.
        m_subscription.end();
        finish();
    });
}

std::string CmdWaitCondition::toString(const std::string&) const {
    return reportInstance("CmdWaitCondition");
}

void CmdPause::start(Finish finish) {
    // The Finish serves as the callback of the delayed call, so the juggler must keep ticking for
    // the script to go on.
    m_juggler.start(std::make_shared<DelayedCall>(m_frames, std::move(finish)));
}

std::string CmdPause::toString(const std::string&) const {
    return reportInstance("CmdPause", m_frames);
}

void CmdPauseMs::start(Finish finish) {
    m_juggler.start(std::make_shared<Delay>(m_milliseconds, std::move(finish)));
}

std::string CmdPauseMs::toString(const std::string&) const {
    return reportInstance("CmdPauseMs", m_milliseconds);
}

} // namespace quintfell
