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

// The console commands that work on every screen: they try pictures, windows and sounds without the game, and report on
// resources. It also echoes each command into the log, so it is made before all others who answer any.
class Toolbox {
public:
    Toolbox(Root& root, Environment& environment);
    ~Toolbox();

    // The owner calls it before letting go.
    void close() { reset(); }

    void tick();

private:
    std::vector<ConsoleWord> commands();

    // Takes away all that was shown, and answers the new, empty bench.
    TestBench& reset();

    void showcase(CommandArguments args);
    void window(CommandArguments args);
    void copyToken() const;

    Root& m_root;
    Environment& m_environment;
    Executor m_executor{"Toolbox"}; // only puts the toolbox into the reports
    std::unique_ptr<TestBench> m_bench;
    std::unique_ptr<Showcase> m_showcase;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
