#pragma once

#include "app/tools/command_arguments.h"
#include "core/events/subscription.h"
#include "core/scripts/executor.h"

#include <memory>
#include <vector>

namespace quintfell {

class Environment;
class Root;
class Showcase;
class TestBench;
struct ConsoleWord;

// The console commands that exist on every screen. They show pictures, windows and sounds, and report on resources.
// Windows can't be opened during the start and the login, which have no window manager. The toolbox also logs each
// command. It must be made before all other objects with commands, so that a command is logged before its output.
class Toolbox {
public:
    Toolbox(Root& root, Environment& environment);
    ~Toolbox();

    // The owner must call this before it destroys the toolbox.
    void close() { reset(); }

    void tick();

private:
    std::vector<ConsoleWord> commands();

    // Removes everything that is shown, and returns a new, empty bench.
    TestBench& reset();

    void showcase(CommandArguments args);
    void window(CommandArguments args);
    void copyToken() const;

    Root& m_root;
    Environment& m_environment;
    Executor m_executor{"Toolbox"}; // runs nothing; it only lists the toolbox in reports
    std::unique_ptr<TestBench> m_bench;
    std::unique_ptr<Showcase> m_showcase;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
