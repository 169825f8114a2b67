#pragma once

#include "core/events/events_queue.h"
#include "platform/loop/device_loop.h"

#include <gtest/gtest.h>

#include <functional>

namespace quintfell {

// Runs the device loop and delivers events until the function returns true, or fails the test after a minute. The limit
// is that long because on a busy machine the first picture alone may take ten seconds.
inline void runUntil(const std::function<bool()>& happened) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!happened() && std::chrono::steady_clock::now() < end) {
        DeviceLoop::instance().run(std::chrono::milliseconds(1));
        EventsQueue::instance().processAll();
    }
    EXPECT_TRUE(happened()) << "waited too long";
}

} // namespace quintfell
