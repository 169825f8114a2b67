#include "platform/loop/device_loop.h"

#include "core/events/callbacks.h"
#include "core/timers/clock.h"

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

#include <algorithm>
#include <map>

namespace quintfell {

struct DeviceLoop::Timers {
    std::multimap<std::int64_t, Callbacks<>> byTime;
};

DeviceLoop& DeviceLoop::instance() {
    static DeviceLoop loop;
    return loop;
}

DeviceLoop::DeviceLoop() : m_context(std::make_unique<asio::io_context>()), m_timers(std::make_unique<Timers>()) {}

DeviceLoop::~DeviceLoop() = default;

Subscription DeviceLoop::callAfter(std::chrono::milliseconds delay, Callback callback) {
    if (delay.count() <= 0)
        return callAfterRealTime(delay, std::move(callback));
    const auto timer =
        m_timers->byTime.emplace(std::piecewise_construct, std::tuple(Clock::now() + delay.count()), std::tuple());
    return timer->second.add(std::move(callback));
}

Subscription DeviceLoop::callAfterRealTime(std::chrono::milliseconds delay, Callback callback) {
    struct Timer {
        Timer(asio::io_context& context, std::chrono::milliseconds delay) : timer(context, delay) {}

        asio::steady_timer timer;
        Callbacks<> callbacks;
    };
    const auto timer = std::make_shared<Timer>(*m_context, delay);
    Subscription subscription = timer->callbacks.add(std::move(callback));
    timer->timer.async_wait([timer](const asio::error_code& error) {
        if (!error)
            timer->callbacks.call();
    });
    return subscription;
}

void DeviceLoop::postFromAnyThread(Callback callback) {
    asio::post(*m_context, std::move(callback));
}

void DeviceLoop::run(std::chrono::milliseconds duration) {
    const auto end = std::chrono::steady_clock::now() + duration;
    const auto stayWithNothingToServe = asio::make_work_guard(*m_context);
    m_context->restart();
    m_context->poll();
    callDueTimers();
    for (auto now = std::chrono::steady_clock::now(); now < end; now = std::chrono::steady_clock::now()) {
        m_context->run_one_until(std::min(end, now + untilNextTimer()));
        callDueTimers();
    }
}

void DeviceLoop::callDueTimers() {
    const std::int64_t now = Clock::now();
    auto& timers = m_timers->byTime;
    while (!timers.empty() && timers.begin()->first <= now)
        timers.extract(timers.begin()).mapped().call();
}

std::chrono::milliseconds DeviceLoop::untilNextTimer() const {
    const auto& timers = m_timers->byTime;
    return timers.empty() ? std::chrono::hours(1) : std::chrono::milliseconds(timers.begin()->first - Clock::now());
}

} // namespace quintfell
