/*
 * Checks that Worker hands back results in the order of the jobs, without that of an ended job.
 */
#include "platform/loop/worker.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(Worker, ResultsComeBackInTheOrderOfTheirJobsHoweverLongEachTakes) {
    std::vector<int> results;
    std::vector<Subscription> jobs;
    for (const int milliseconds : {30, 0, 1, 10}) {
        const auto work = [milliseconds] {
            std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
            return milliseconds;
        };
        jobs.push_back(Worker::instance().run(work, [&](int result) { results.push_back(result); }));
    }
    // Ends the job of 1 ms, so its result must be missing below.
    jobs[2].end();
    Worker::instance().catchUp();
    EXPECT_EQ(results, (std::vector{30, 0, 10}));
}

} // namespace quintfell
