#pragma once

#include "core/events/subscription.h"

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <queue>
#include <thread>
#include <type_traits>
#include <vector>

namespace quintfell {

// A few other threads for work that would delay a frame, such as reading files and decoding pictures. Jobs run in
// parallel. Their results come back to the program's thread in the order in which the jobs were started.
class Worker {
public:
    static Worker& instance();

    Worker();
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;
    ~Worker();

    // Runs `work` on another thread and passes its result to `done`, which is called from the DeviceLoop. The work must
    // own its data and must not throw. If the subscription ends, the work may still run, but `done` isn't called.
    template <class Work, class Done>
    [[nodiscard]] Subscription run(Work work, Done done) {
        const auto result = std::make_shared<std::invoke_result_t<Work>>();
        return start([work = std::move(work), result] { *result = work(); },
                     [done = std::move(done), result] { done(std::move(*result)); });
    }

    // Destroys an object on another thread, because returning the memory of a decoded texture to the system takes a
    // millisecond or two.
    template <class Thing>
    void discard(Thing thing) {
        start([thing = std::move(thing)] {}, [] {}).keepForever();
    }

    // Waits until all jobs are finished, and serves the network meanwhile. For tests that control the time.
    void catchUp();

private:
    struct Job;

    Subscription start(std::function<void()> work, std::function<void()> done);
    void serve();
    void handBackNext();

    std::queue<std::shared_ptr<Job>> m_out; // only used by the program's thread
    std::mutex m_mutex;                     // protects m_waiting and m_ending
    std::condition_variable m_changed;
    std::queue<std::shared_ptr<Job>> m_waiting;
    bool m_ending = false;
    std::vector<std::thread> m_threads;
};

} // namespace quintfell
