#pragma once

#include "core/events/signal.h"
#include "platform/window/keystroke.h"

#include <chrono>
#include <memory>

namespace quintfell {

class DeviceSystem;
class Orvo;
class PublisherSdk;

// What a phone expects of a game: it keeps the screen awake only while it is in front, doesn't linger in the
// background, and answers the back key itself. The publisher's SDK hears of all that too.
class LifeCycle {
public:
    static constexpr std::chrono::milliseconds BACKGROUND_INACTIVE_CONNECTION_TIMEOUT{240'000};

    LifeCycle(DeviceSystem& system, PublisherSdk& publisher);
    ~LifeCycle();

    // The application passes both on from its window. The back key is taken, and must then reach nobody else.
    void onActivate(bool active);
    bool takeKeystroke(const Keystroke& keystroke);

    // The game is in front again.
    IObservable& activated() { return m_activated; }

    // A page that hosts the game would forbid it.
    static constexpr bool canExit() { return true; }

    // Tells `exiting`, and ends the program with the code 0.
    void exit();
    IObservable& exiting() { return m_exiting; }

    // Ends the program with the code -1: now, or when it next goes to the background.
    void crashApp();
    void crashAfterSuspend() { m_crashesAfterSuspend = true; }

private:
    void onDeactivate();

    DeviceSystem& m_system;
    std::unique_ptr<Orvo> m_orvo; // none when it didn't start
    bool m_crashesAfterSuspend = false;
    Signal m_activated;
    Signal m_exiting;
    Subscription m_backgroundTimer;
};

} // namespace quintfell
