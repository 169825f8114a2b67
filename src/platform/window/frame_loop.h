#pragma once

#include <exception>
#include <functional>
#include <utility>

namespace quintfell {

// The heartbeat of the program: 30 times a second it takes in what the player did and calls the frame, and it spends
// the rest of the time serving the device, so that the network goes on whatever the frame does.
class FrameLoop {
public:
    explicit FrameLoop(std::function<void()> frame) : m_frame(std::move(frame)) {}

    // Returns after stop() was called.
    void run();

    void stop() { m_stopped = true; }

    // One beat that waits for nothing, for whoever keeps the time himself.
    void turn();

    // What input, frame or device throws goes there, and the loop goes on. Without a handler it leaves the loop.
    void catchWith(std::function<void(const std::exception_ptr&)> handler) { m_handler = std::move(handler); }

private:
    void guard(const std::function<void()>& work) const;

    std::function<void(const std::exception_ptr&)> m_handler;
    std::function<void()> m_frame;
    bool m_stopped = false;
};

} // namespace quintfell
