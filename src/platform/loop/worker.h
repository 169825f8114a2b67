#pragma once

#include "core/events/subscription.h"

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <queue>
#include <thread>
#include <type_traits>

namespace quintfell {

// A second thread for work that would hold up a frame: reading files, decoding pictures. Jobs are done one after
// another, and what they make comes back to the program's own thread.
class Worker {
public:
    static Worker& instance();

    Worker();
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;
    ~Worker();

    // Runs the work on the other thread and hands its result to done, from the DeviceLoop. The work must own what it
    // uses, and must not throw. A job whose subscription has ended may still be done, but nobody hears of it.
    template <class Work, class Done>
    [[nodiscard]] Subscription run(Work work, Done done) {
        const auto result = std::make_shared<std::invoke_result_t<Work>>();
        return start([work = std::move(work), result] { *result = work(); },
                     [done = std::move(done), result] { done(std::move(*result)); });
    }

    // Some job has not come back yet.
    bool isBusy() const { return m_jobsOut > 0; }

private:
    struct Job;

    Subscription start(std::function<void()> work, std::function<void()> done);
    void serve();

    int m_jobsOut = 0;  // the program's thread alone counts them
    std::mutex m_mutex; // guards the jobs and the end
    std::condition_variable m_changed;
    std::queue<std::shared_ptr<Job>> m_jobs;
    bool m_ending = false;
    std::thread m_thread;
};

} // namespace quintfell
