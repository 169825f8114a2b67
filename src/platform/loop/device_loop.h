#pragma once

#include "core/events/subscription.h"

#include <chrono>
#include <cstddef>
#include <functional>
#include <memory>

namespace asio {
class io_context;
}

namespace quintfell {

// Serves sockets, HTTP requests and one-shot timers on the program's thread. The program spends the rest of each frame
// here. All this also continues while the window is hidden and the game is paused.
class DeviceLoop {
public:
    using Callback = std::function<void()>;

    static DeviceLoop& instance();

    DeviceLoop();
    ~DeviceLoop();
    DeviceLoop(const DeviceLoop&) = delete;
    DeviceLoop& operator=(const DeviceLoop&) = delete;

    // Calls back once from run(), when the delay has passed on the Clock. A delay of 0 means the next turn of the loop;
    // the callback is never called within this function.
    [[nodiscard]] Subscription callAfter(std::chrono::milliseconds delay, Callback callback);

    // Like callAfter(), but in real time even if a test has replaced the Clock. For work that waits for the network.
    [[nodiscard]] Subscription callAfterRealTime(std::chrono::milliseconds delay, Callback callback);

    // Calls back after each turn of run() in which something was served, because that may have posted events.
    [[nodiscard]] Subscription onServed(Callback callback);

    // Calls back on the program's thread. This is the only function that other threads may use.
    void postFromAnyThread(Callback callback);

    // Serves everything until the duration is over. Even with a duration of 0 it serves what is ready, but for at most
    // a tenth of a second.
    void run(std::chrono::milliseconds duration);

    // The Asio context for the sockets and requests of this library.
    asio::io_context& context() { return *m_context; }

private:
    struct Timers;

    std::size_t serveWhatIsReady();
    void finishTurn(std::size_t served);
    std::size_t callDueTimers();
    std::chrono::milliseconds untilNextTimer() const;

    std::unique_ptr<asio::io_context> m_context;
    std::shared_ptr<Timers> m_timers;
};

} // namespace quintfell
