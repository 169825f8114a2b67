#include "platform/window/frame_loop.h"

#include "core/timers/fps.h"
#include "platform/loop/device_loop.h"
#include "platform/window/window.h"

#include <chrono>

namespace quintfell {

using FrameTime = std::chrono::duration<double, std::ratio<1, FPS>>;

void FrameLoop::run() {
    using Time = std::chrono::steady_clock;
    Time::time_point next = Time::now();
    m_stopped = false;
    while (!m_stopped) {
        Window::instance().poll();
        m_frame();
        // A frame that took too long is not made up for.
        next = std::max(next + std::chrono::duration_cast<Time::duration>(FrameTime(1)), Time::now());
        DeviceLoop::instance().run(std::chrono::duration_cast<std::chrono::milliseconds>(next - Time::now()));
    }
}

} // namespace quintfell
