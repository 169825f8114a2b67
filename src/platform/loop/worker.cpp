#include "platform/loop/worker.h"

#include "core/events/callbacks.h"
#include "platform/loop/device_loop.h"

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <malloc.h>

#include <algorithm>

namespace quintfell {

static constexpr unsigned MOST_WORKER_THREADS = 4;

// `work` is only used by a worker thread, and the other members only by the program's thread.
struct Worker::Job {
    std::function<void()> work;
    Callbacks<> done;
    bool isBack = false;
};

// Makes the allocator return large blocks to the system. By default it would keep blocks of the size of a decoded
// texture, for each thread.
static void giveLargeBlocksBack() {
    constexpr int LARGE = 2 * 1024 * 1024;
    mallopt(M_MMAP_THRESHOLD, LARGE);
    mallopt(M_TRIM_THRESHOLD, LARGE);
}

Worker& Worker::instance() {
    static Worker worker;
    return worker;
}

Worker::Worker() {
    DeviceLoop::instance(); // must be destroyed later, because results are passed to it until the end
    giveLargeBlocksBack();
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1U, MOST_WORKER_THREADS);
    while (m_threads.size() < count)
        m_threads.emplace_back([this] { serve(); });
}

Worker::~Worker() {
    {
        const std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_changed.notify_all();
    for (std::thread& thread : m_threads)
        thread.join();
}

Subscription Worker::start(std::function<void()> work, std::function<void()> done) {
    const auto job = std::make_shared<Job>();
    job->work = std::move(work);
    m_out.push(job);
    Subscription subscription = job->done.add(std::move(done));
    {
        const std::lock_guard lock(m_mutex);
        m_waiting.push(job);
    }
    m_changed.notify_one();
    return subscription;
}

void Worker::serve() {
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_ending || !m_waiting.empty(); });
        if (m_ending)
            return;
        std::shared_ptr<Job> job = std::move(m_waiting.front());
        m_waiting.pop();
        lock.unlock();
        job->work();
        job->work = nullptr;
        DeviceLoop::instance().postFromAnyThread([this, job = std::move(job)] {
            job->isBack = true;
            handBackNext();
        });
        lock.lock();
    }
}

// Passes on the next result if it is ready. The following ones are passed on in later turns of the loop.
void Worker::handBackNext() {
    if (m_out.empty() || !m_out.front()->isBack)
        return;
    const std::shared_ptr<Job> job = std::move(m_out.front());
    m_out.pop();
    DeviceLoop::instance().postFromAnyThread([this] { handBackNext(); });
    job->done.call();
}

void Worker::catchUp() {
    asio::io_context& context = DeviceLoop::instance().context();
    const auto stayWithNothingToServe = asio::make_work_guard(context);
    context.restart();
    while (!m_out.empty())
        context.run_one();
}

} // namespace quintfell
