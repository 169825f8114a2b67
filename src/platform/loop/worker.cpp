#include "platform/loop/worker.h"

#include "core/events/callbacks.h"
#include "platform/loop/device_loop.h"

namespace quintfell {

// The work is touched by the other thread alone, the callback by the program's thread alone.
struct Worker::Job {
    std::function<void()> work;
    Callbacks<> done;
};

Worker& Worker::instance() {
    static Worker worker;
    return worker;
}

Worker::Worker() {
    DeviceLoop::instance(); // results go there to the last, so it must end later
    m_thread = std::thread([this] { serve(); });
}

Worker::~Worker() {
    {
        const std::lock_guard lock(m_mutex);
        m_ending = true;
    }
    m_changed.notify_one();
    m_thread.join();
}

Subscription Worker::start(std::function<void()> work, std::function<void()> done) {
    const auto job = std::make_shared<Job>();
    job->work = std::move(work);
    ++m_jobsOut;
    Subscription subscription = job->done.add(std::move(done));
    {
        const std::lock_guard lock(m_mutex);
        m_jobs.push(job);
    }
    m_changed.notify_one();
    return subscription;
}

void Worker::serve() {
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_ending || !m_jobs.empty(); });
        if (m_ending)
            return;
        std::shared_ptr<Job> job = std::move(m_jobs.front());
        m_jobs.pop();
        lock.unlock();
        job->work();
        job->work = nullptr;
        DeviceLoop::instance().postFromAnyThread([this, job = std::move(job)] {
            --m_jobsOut;
            job->done.call();
        });
        lock.lock();
    }
}

} // namespace quintfell
