#pragma once

#include <exception>
#include <functional>
#include <utility>

namespace quintfell {

// The main loop of the program. 30 times a second it handles the player's input and calls the frame. In the remaining
// time it runs the DeviceLoop, which serves the network.
class FrameLoop {
public:
    explicit FrameLoop(std::function<void()> frame) : m_frame(std::move(frame)) {}

    // Runs until stop() is called.
    void run();

    void stop() { m_stopped = true; }

    // Runs one frame without waiting. For tests that control the time.
    void turn();

    // Sets the handler for exceptions, after which the loop continues. Without a handler, an exception leaves the loop.
    void catchWith(std::function<void(const std::exception_ptr&)> handler) { m_handler = std::move(handler); }

private:
    void guard(const std::function<void()>& work) const;

    std::function<void(const std::exception_ptr&)> m_handler;
    std::function<void()> m_frame;
    bool m_stopped = false;
};

} // namespace quintfell
