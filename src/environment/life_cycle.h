#pragma once

#include "core/events/signal.h"
#include "platform/window/keystroke.h"

#include <chrono>
#include <memory>

namespace quintfell {

class DeviceSystem;
class Orvo;
class PublisherSdk;

// The game's behaviour on a phone: it keeps the screen on only while it is active, ends after some time in the
// background, and handles the back key itself. Some of this is also reported to the publisher's SDK.
class LifeCycle {
public:
    static constexpr std::chrono::milliseconds BACKGROUND_INACTIVE_CONNECTION_TIMEOUT{240'000};

    LifeCycle(DeviceSystem& system, PublisherSdk& publisher);
    ~LifeCycle();

    // The application passes these on from its window. If the back key is handled here, nothing else may handle it.
    void onActivate(bool active);
    bool takeKeystroke(const Keystroke& keystroke);

    // Fires when the game has become active again.
    IObservable& activated() { return m_activated; }

    // Always true here. In a web page, the game couldn't end the program.
    static constexpr bool canExit() { return true; }

    // Fires `exiting` and ends the program with the code 0.
    void exit();
    IObservable& exiting() { return m_exiting; }

    // End the program with the code -1, now or when it next goes to the background.
    void crashApp();
    void crashAfterSuspend() { m_crashesAfterSuspend = true; }

private:
    void onDeactivate();

    DeviceSystem& m_system;
    std::unique_ptr<Orvo> m_orvo; // null if it couldn't be started
    bool m_crashesAfterSuspend = false;
    Signal m_activated;
    Signal m_exiting;
    Subscription m_backgroundTimer;
};

} // namespace quintfell
