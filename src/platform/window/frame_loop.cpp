#include "platform/window/frame_loop.h"

#include "platform/loop/device_loop.h"
#include "platform/window/window.h"

#include <chrono>

namespace quintfell {

void FrameLoop::run() {
    using Time = std::chrono::steady_clock;
    Time::time_point next = Time::now();
    m_stopped = false;
    while (!m_stopped) {
        turn();
        // Doesn't catch up after a frame that took too long.
        const std::chrono::duration<double> frame(1 / Window::instance().frameRate());
        next = std::max(next + std::chrono::duration_cast<Time::duration>(frame), Time::now());
        const auto rest = std::chrono::duration_cast<std::chrono::milliseconds>(next - Time::now());
        guard([rest] { DeviceLoop::instance().run(rest); });
    }
}

void FrameLoop::turn() {
    guard([] { Window::instance().poll(); });
    guard(m_frame);
    guard([] { DeviceLoop::instance().run({}); });
}

void FrameLoop::guard(const std::function<void()>& work) const {
    try {
        work();
    } catch (...) {
        if (!m_handler)
            throw;
        m_handler(std::current_exception());
    }
}

} // namespace quintfell
