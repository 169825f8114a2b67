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

// Serves sockets, HTTP and one-shot timers on the program's one thread. What is left of a frame is spent here, so they
// go on while the window is hidden and the game stands still.
class DeviceLoop {
public:
    using Callback = std::function<void()>;

    static DeviceLoop& instance();

    DeviceLoop();
    ~DeviceLoop();
    DeviceLoop(const DeviceLoop&) = delete;
    DeviceLoop& operator=(const DeviceLoop&) = delete;

    // Calls back once, from run(), when the Clock has gone on so far. A delay of 0 means the next turn of the loop,
    // never inside this call.
    [[nodiscard]] Subscription callAfter(std::chrono::milliseconds delay, Callback callback);

    // The same for what waits for the system's network, which takes its time whatever clock a test puts in.
    [[nodiscard]] Subscription callAfterRealTime(std::chrono::milliseconds delay, Callback callback);

    // Calls back after each turn of run() in which something was served: what came may have left events to deliver.
    [[nodiscard]] Subscription onServed(Callback callback);

    // For worker threads: hands a result over to the program's thread. The only operation that they may use.
    void postFromAnyThread(Callback callback);

    // Serves whatever comes until the time is up. With no time left it still serves what is ready, for a tenth of a
    // second at most.
    void run(std::chrono::milliseconds duration);

    // What sockets and requests of this layer wait on.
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
