#include "platform/loop/device_loop.h"

#include "core/events/callbacks.h"
#include "core/timers/clock.h"

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

#include <algorithm>
#include <map>
#include <utility>

namespace quintfell {

namespace {

constexpr std::chrono::milliseconds LONGEST_TURN(100);

// A call that waits for real time. The loop owns the timer. If the subscription ends first, the timer is cancelled.
struct RealTimeCall final : Subscription::Source {
    void end(std::uint64_t) override {
        const DeviceLoop::Callback ended = std::exchange(callback, nullptr);
        if (const auto waiting = timer.lock())
            waiting->cancel();
    }

    bool holds(std::uint64_t) const override { return callback != nullptr; }

    DeviceLoop::Callback callback;
    std::weak_ptr<asio::steady_timer> timer;
};

} // namespace

// The calls that wait for the Clock. A call is removed as soon as its subscription ends. Otherwise the calls would pile
// up, because the connection to the game server replaces two of them whenever data arrives.
struct DeviceLoop::Timers final : Subscription::Source {
    struct Call {
        std::uint64_t id;
        Callback callback;
    };

    auto find(std::uint64_t id) const {
        return std::ranges::find(byTime, id, [](const auto& timer) { return timer.second.id; });
    }

    void end(std::uint64_t id) override {
        if (const auto timer = find(id); timer != byTime.end()) {
            const auto ended = byTime.extract(timer); // destroyed last, because that may end other timers
        }
    }

    bool holds(std::uint64_t id) const override { return find(id) != byTime.end(); }

    std::multimap<std::int64_t, Call> byTime;
    std::uint64_t lastId = 0;
    Callbacks<> served;
};

DeviceLoop& DeviceLoop::instance() {
    static DeviceLoop loop;
    return loop;
}

DeviceLoop::DeviceLoop() : m_context(std::make_unique<asio::io_context>()), m_timers(std::make_shared<Timers>()) {}

DeviceLoop::~DeviceLoop() {
    const auto waiting = std::exchange(m_timers->byTime, {});
}

Subscription DeviceLoop::callAfter(std::chrono::milliseconds delay, Callback callback) {
    if (delay.count() <= 0)
        return callAfterRealTime(delay, std::move(callback));
    m_timers->byTime.emplace(Clock::now() + delay.count(), Timers::Call{++m_timers->lastId, std::move(callback)});
    return {m_timers, m_timers->lastId};
}

Subscription DeviceLoop::callAfterRealTime(std::chrono::milliseconds delay, Callback callback) {
    const auto timer = std::make_shared<asio::steady_timer>(*m_context, delay);
    const auto call = std::make_shared<RealTimeCall>();
    call->callback = std::move(callback);
    call->timer = timer;
    timer->async_wait([timer, call](const asio::error_code&) {
        if (const Callback due = std::exchange(call->callback, nullptr))
            due();
    });
    return {call, 0};
}

Subscription DeviceLoop::onServed(Callback callback) {
    return m_timers->served.add(std::move(callback));
}

void DeviceLoop::postFromAnyThread(Callback callback) {
    asio::post(*m_context, std::move(callback));
}

void DeviceLoop::run(std::chrono::milliseconds duration) {
    const auto end = std::chrono::steady_clock::now() + duration;
    const auto stayWithNothingToServe = asio::make_work_guard(*m_context);
    m_context->restart();
    finishTurn(serveWhatIsReady());
    for (auto now = std::chrono::steady_clock::now(); now < end; now = std::chrono::steady_clock::now())
        finishTurn(m_context->run_one_until(std::min(end, now + untilNextTimer())));
}

// Needs the time limit because of peers that send faster than the game reads: for them there is always more to serve.
std::size_t DeviceLoop::serveWhatIsReady() {
    const auto end = std::chrono::steady_clock::now() + LONGEST_TURN;
    std::size_t served = 0;
    while (std::chrono::steady_clock::now() < end && m_context->poll_one() > 0)
        ++served;
    return served;
}

void DeviceLoop::finishTurn(std::size_t served) {
    if (served + callDueTimers() > 0)
        m_timers->served.call();
}

std::size_t DeviceLoop::callDueTimers() {
    const std::int64_t now = Clock::now();
    auto& timers = m_timers->byTime;
    std::size_t called = 0;
    for (; !timers.empty() && timers.begin()->first <= now; ++called)
        timers.extract(timers.begin()).mapped().callback();
    return called;
}

std::chrono::milliseconds DeviceLoop::untilNextTimer() const {
    const auto& timers = m_timers->byTime;
    return timers.empty() ? std::chrono::hours(1) : std::chrono::milliseconds(timers.begin()->first - Clock::now());
}

} // namespace quintfell
