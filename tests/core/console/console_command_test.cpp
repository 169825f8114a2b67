#include "core/console/console_events.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(ConsoleCommand, ALineIsCutAtBlanksAndRunByWhoeverKnowsItsWord) {
    std::vector<std::string> heard;
    const Subscription table = answerConsole({{"ani", [&](const ConsoleCommand& command) { heard = command.args; }}});
    const struct {
        std::string_view line;
        bool isHandled;
        std::vector<std::string> args;
    } cases[] = {
        {"  ani  x y\tz ", true, {"x", "y\tz"}}, {"ani", true, {}}, {"Ani x", false, {}}, {"ani\tx", false, {}}};
    for (const auto& [line, isHandled, args] : cases) {
        heard.clear();
        auto event = std::make_unique<EvConsoleCommand>(ConsoleCommand::tryParse(line).value());
        const EvCheckHandled check(*event);
        EventsQueue::instance().post(std::move(event));
        EventsQueue::instance().processAll();
        EXPECT_EQ(*check.handled, isHandled) << line;
        EXPECT_EQ(heard, args) << line;
    }
    EXPECT_FALSE(EvConsoleCommand::post(""));
    EXPECT_FALSE(EvConsoleCommand::post("   "));
}

} // namespace quintfell
