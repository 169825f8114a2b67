#pragma once

#include "core/events/events_queue.h"
#include "platform/loop/device_loop.h"

#include <gtest/gtest.h>

#include <functional>

namespace quintfell {

// Serves the device and delivers events until something has happened.
inline void runUntil(const std::function<bool()>& happened) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!happened() && std::chrono::steady_clock::now() < end) {
        DeviceLoop::instance().run(std::chrono::milliseconds(1));
        EventsQueue::instance().processAll();
    }
    EXPECT_TRUE(happened()) << "waited too long";
}

} // namespace quintfell
