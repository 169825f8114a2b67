#include "platform/loop/device_loop.h"

#include "core/events/callbacks.h"

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

namespace quintfell {

DeviceLoop& DeviceLoop::instance() {
    static DeviceLoop loop;
    return loop;
}

DeviceLoop::DeviceLoop() : m_context(std::make_unique<asio::io_context>()) {}

DeviceLoop::~DeviceLoop() = default;

Subscription DeviceLoop::callAfter(std::chrono::milliseconds delay, Callback callback) {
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
    m_context->run_until(end);
}

} // namespace quintfell
