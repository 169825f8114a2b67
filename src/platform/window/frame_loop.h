#pragma once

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

private:
    std::function<void()> m_frame;
    bool m_stopped = false;
};

} // namespace quintfell
