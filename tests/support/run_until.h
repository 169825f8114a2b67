#pragma once

#include "core/events/events_queue.h"
#include "platform/loop/device_loop.h"

#include <gtest/gtest.h>

#include <functional>

namespace quintfell {

// Serves the device and delivers events until something has happened. Only a fault waits to the end, so that is far
// off: on a busy machine the first picture alone may take ten seconds.
inline void runUntil(const std::function<bool()>& happened) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!happened() && std::chrono::steady_clock::now() < end) {
        DeviceLoop::instance().run(std::chrono::milliseconds(1));
        EventsQueue::instance().processAll();
    }
    EXPECT_TRUE(happened()) << "waited too long";
}

} // namespace quintfell
