/*
 * Checks how loading progress is weighed and reported, how command-line arguments are parsed or
 * refused, and which characters reach the printed log. Each test builds its own objects, but the
 * log test also borrows the process-wide std::cerr.
 */
#include "app/command_line.h"
#include "app/loading/loading_progress.h"
#include "app/printed_log.h"

#include <gtest/gtest.h>

#include <iostream>
#include <sstream>

namespace quintfell {

TEST(LoadingProgress, OnlyGoesForwardAndInStepsThatCanBeSeen) {
    using enum LoadingProgress::Phase;
    // One object takes these rows in order, so each total builds on the earlier ones. PACKS fits
    // 0.3 + 0.7 * progress: 0.51 would give 0.657, yet the total stays at 0.65, and a later INDEX
    // report doesn't pull 0.993 back.
    const struct {
        LoadingProgress::Phase phase;
        double progress;
        double total;
    } reports[] = {{APPLICATION, 1, 0.13}, {PACKS, 0.5, 0.65}, {PACKS, 0.51, 0.65}, {PACKS, 0.99, 0.993},
                   {INDEX, 1, 0.993},      {PACKS, 1, 1},      {RESOURCES, 7, 1.01}};
    LoadingProgress loading(LoadingProgress::FACET_MOBILE_ANDROID);
    for (const auto& [phase, progress, total] : reports) {
        loading.update(phase, progress);
        EXPECT_NEAR(loading.total(), total, 1e-9) << progress;
    }
}

TEST(LoadingProgress, EachEditionWeighsThePhasesInItsOwnWay) {
    const std::pair<std::string_view, double> cases[] = {
        {LoadingProgress::FACET_MOBILE_IOS, 0.28}, {LoadingProgress::FACET_WEB, 0.19}, {"fridge", 0.19}};
    for (const auto& [facet, total] : cases) {
        LoadingProgress loading(facet);
        loading.update(LoadingProgress::Phase::INDEX, 1);
        EXPECT_NEAR(loading.total(), total, 1e-9) << facet;
    }
}

TEST(CommandLine, ReadsItsArgumentsAndRefusesNonsense) {
    // The first equals sign alone splits name from value, so TAG keeps "a=b".
    const char* const good[] = {"--option", "TAG=a=b", "--stats", "--click", "3,4@5", "--client", "there"};
    const CommandLine line = CommandLine::read(good).value();
    EXPECT_EQ(Value(line.options)["TAG"].text(), "a=b");
    EXPECT_TRUE(line.stats);
    EXPECT_EQ(line.clicks.at(0).frame, 5);
    EXPECT_EQ(line.client, "there");

    const std::vector<const char*> bad[] = {
        {"--size"}, {"--size", "3"}, {"--frames", "0"}, {"--option", "TAG"}, {"x", "y"}};
    for (const auto& arguments : bad)
        EXPECT_FALSE(CommandLine::read(arguments)) << arguments.back();
}

TEST(PrintedLog, LeavesOutWhatATerminalWouldObey) {
    std::ostringstream printed;
    std::streambuf* terminal = std::cerr.rdbuf(printed.rdbuf());
    // The stray 0x9B has to go too: once 0x07 is dropped, 0xC2 and 0x9B would join into U+009B.
    PrintedLog().write("M\x1B[2Jü\x7F\u009B1m\r\n\xC2\x07\x9B.\x9B", MessageLevel::INFO);
    // Restored before the check, as std::cerr would otherwise keep pointing at a buffer that dies
    // with this test.
    std::cerr.rdbuf(terminal);
    EXPECT_EQ(printed.str(), "I M[2Jü1m\n\xC2.\n");
}

} // namespace quintfell
