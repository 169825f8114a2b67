#pragma once

#include "core/lifetime/ref.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class ICommand;

// A command calls this as its last statement when it has ended. Of all copies only the first call counts. The call does
// nothing if the object that waits for the command was destroyed.
class Finish {
public:
    Finish() = default;

    // Keeps the command in memory while the callback runs, even if the callback destroys the command's owner.
    Finish(const std::shared_ptr<ICommand>& command, const Referable& waiting, std::function<void()> callback);

    void operator()() const;

    // Returns false if nobody waits for the command any more. It must not start any further steps then.
    bool awaited() const { return m_call && m_call->callback && m_call->waiting; }

    // Makes the Finish for a part of this command. The command must keep the part in memory until the part has ended.
    Finish part(std::function<void()> callback) const;

private:
    struct Call {
        std::weak_ptr<ICommand> command;
        Ref<const Referable> waiting;
        std::function<void()> callback;
    };

    std::shared_ptr<Call> m_call;
};

// One step of a script, which may take several frames. A command is started only once, and its owner must keep it until
// it has ended. It can't be stopped. If its owner is destroyed, no further steps follow.
class ICommand {
public:
    virtual ~ICommand() = default;

    // Starts the command. It may end before this function returns.
    virtual void start(Finish finish) = 0;

    // Describes the command for the console. The indent, a line break followed by blanks, precedes each inner command.
    virtual std::string toString(const std::string& indent) const = 0;
};

using Commands = std::vector<std::shared_ptr<ICommand>>;

} // namespace quintfell
