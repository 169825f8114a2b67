#pragma once

#include "core/lifetime/ref.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class ICommand;

// What a command calls, as its last statement, when it has ended. Copies are one: the first call counts. Nothing
// happens any more once whoever waits for the command has ended.
class Finish {
public:
    Finish() = default;

    // The command stays in memory while the callback runs, even when that ends its owner.
    Finish(const std::shared_ptr<ICommand>& command, const Referable& waiting, std::function<void()> callback);

    void operator()() const;

    // False when nobody waits any more: then the rest of the command must not be started.
    bool awaited() const { return m_call && m_call->callback && m_call->waiting; }

    // For a command that is a part of this one, which keeps it.
    Finish part(std::function<void()> callback) const;

private:
    struct Call {
        std::weak_ptr<ICommand> command;
        Ref<const Referable> waiting;
        std::function<void()> callback;
    };

    std::shared_ptr<Call> m_call;
};

// One step of a script, which may take its time. It is started once. Whoever starts it keeps it until it has ended; it
// can't be stopped, but when its owner ends, nothing follows it.
class ICommand {
public:
    virtual ~ICommand() = default;

    // Begins the command, which may also end before this returns.
    virtual void start(Finish finish) = 0;

    // For reports in the console. The indent, a line break and blanks, comes before each line of what is inside.
    virtual std::string toString(const std::string& indent) const = 0;
};

using Commands = std::vector<std::shared_ptr<ICommand>>;

} // namespace quintfell
