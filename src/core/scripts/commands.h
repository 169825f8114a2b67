#pragma once

#include "core/events/signal.h"
#include "core/scripts/command.h"
#include "core/scripts/juggler.h"

#include <optional>

namespace quintfell {

// The commands of which scripts are composed. The objects that a command refers to, such as jugglers and signals, must
// outlive the script. So an owner must destroy its executor before them.

class CmdSequential final : public ICommand {
public:
    explicit CmdSequential(Commands sequence = {}) : m_sequence(std::move(sequence)) {}

    void addCommand(std::shared_ptr<ICommand> command) { m_sequence.push_back(std::move(command)); }

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    void startNext();

    Commands m_sequence;
    std::size_t m_started = 0;
    Finish m_finish;
};

// Starts all its commands at once, and ends when the last of them has ended.
class CmdParallel final : public ICommand {
public:
    explicit CmdParallel(Commands commands = {}) : m_pending(std::move(commands)) {}

    void addCommand(std::shared_ptr<ICommand> command) { m_pending.push_back(std::move(command)); }

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    void onFinished(const ICommand* command);

    Commands m_pending;
    Commands m_finished; // kept, because a command is still running when it reports its end
    Finish m_finish;
};

// Calls a function. The details are shown in reports.
class CmdCustom final : public ICommand {
public:
    explicit CmdCustom(std::function<void()> function, std::string details = {})
        : m_function(std::move(function)), m_details(std::move(details)) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::function<void()> m_function;
    std::string m_details;
};

// Calls a function that must report the end of the command, now or later.
class CmdCustomScript final : public ICommand {
public:
    explicit CmdCustomScript(std::function<void(Finish)> script, std::string details = {})
        : m_script(std::move(script)), m_details(std::move(details)) {}

    // Makes a command that calls the function and waits for the signal, which may already fire during the function.
    static std::shared_ptr<ICommand> fromFuncAndSignal(std::function<void()> function, IObservable& signal);

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::function<void(Finish)> m_script;
    std::string m_details;
};

// Checks a condition at the start and runs one of two commands. The command for "no" may be missing.
class CmdIIF final : public ICommand {
public:
    CmdIIF(std::function<bool()> condition, std::shared_ptr<ICommand> ifTrue,
           std::shared_ptr<ICommand> ifFalseOrNull = nullptr)
        : m_condition(std::move(condition)), m_ifTrue(std::move(ifTrue)), m_ifFalseOrNull(std::move(ifFalseOrNull)) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::function<bool()> m_condition;
    std::shared_ptr<ICommand> m_ifTrue;
    std::shared_ptr<ICommand> m_ifFalseOrNull;
    std::optional<bool> m_answer;
};

// Waits until the condition is true. It is checked at the start and whenever the signal fires.
class CmdWaitCondition final : public ICommand {
public:
    CmdWaitCondition(std::function<bool()> condition, IObservable& checkSignal)
        : m_condition(std::move(condition)), m_checkSignal(checkSignal) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    std::function<bool()> m_condition;
    IObservable& m_checkSignal;
    Subscription m_subscription;
};

// Waits for a number of ticks of the juggler, not counting the next one.
class CmdPause final : public ICommand {
public:
    CmdPause(Juggler& juggler, int frames) : m_juggler(juggler), m_frames(frames) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    Juggler& m_juggler;
    int m_frames;
};

// Waits for some milliseconds, and at least until the next tick of the juggler.
class CmdPauseMs final : public ICommand {
public:
    CmdPauseMs(Juggler& juggler, std::int64_t milliseconds) : m_juggler(juggler), m_milliseconds(milliseconds) {}

    void start(Finish finish) override;
    std::string toString(const std::string& indent) const override;

private:
    Juggler& m_juggler;
    std::int64_t m_milliseconds;
};

} // namespace quintfell
