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

// A few other threads for work that would hold up a frame: reading files, decoding pictures. Jobs are done side by
// side, and what they make comes back to the program's own thread in the order in which they were given.
class Worker {
public:
    static Worker& instance();

    Worker();
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;
    ~Worker();

    // Runs the work on another thread and hands its result to done, from the DeviceLoop. The work must own what it
    // uses, and must not throw. A job whose subscription has ended may still be done, but nobody hears of it.
    template <class Work, class Done>
    [[nodiscard]] Subscription run(Work work, Done done) {
        const auto result = std::make_shared<std::invoke_result_t<Work>>();
        return start([work = std::move(work), result] { *result = work(); },
                     [done = std::move(done), result] { done(std::move(*result)); });
    }

    // Destroys a thing over there. Giving a page's memory back to the system takes a millisecond or two.
    template <class Thing>
    void discard(Thing thing) {
        start([thing = std::move(thing)] {}, [] {}).keepForever();
    }

    // For whoever keeps the time himself: waits and serves the DeviceLoop until no job is out.
    void catchUp();

private:
    struct Job;

    Subscription start(std::function<void()> work, std::function<void()> done);
    void serve();
    void handBackNext();

    std::queue<std::shared_ptr<Job>> m_out; // the program's thread alone touches it
    std::mutex m_mutex;                     // guards the waiting jobs and the end
    std::condition_variable m_changed;
    std::queue<std::shared_ptr<Job>> m_waiting;
    bool m_ending = false;
    std::vector<std::thread> m_threads;
};

} // namespace quintfell
