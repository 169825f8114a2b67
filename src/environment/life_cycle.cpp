/*
 * Turns the window's activity changes and key presses into effects on the device, on the optional
 * Orvo and on the game's own signals. Going to the background starts a single timer that leads to
 * exit(), and coming back ends it. Orvo is told first in both directions.
 */
#include "environment/life_cycle.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "environment/environment_events.h"
#include "environment/tracking/orvo.h"
#include "platform/loop/device_loop.h"
#include "platform/services/device_system.h"

#include <stdexcept>

namespace quintfell {

LifeCycle::LifeCycle(DeviceSystem& system, PublisherSdk& publisher) : m_system(system) {
    try {
        // A std::runtime_error from here leaves m_orvo null and the game goes on, so later uses
        // have to test the pointer.
        if (Orvo::isSupported())
            m_orvo = std::make_unique<Orvo>(publisher);
    } catch (const std::runtime_error& fault) {
        Logger::warning(concat("[Environment] ", fault.what()));
    }
    m_system.keepAwake(true);
}

LifeCycle::~LifeCycle() = default;

void LifeCycle::onActivate(bool active) {
    if (m_orvo)
        m_orvo->onActivate(active);
    if (!active)
        return m_crashesAfterSuspend ? crashApp() : onDeactivate();
    Logger::debug("[Environment] onActivate() event recieved");
    // Without this, the timer would still close the game while the player is using it.
    m_backgroundTimer.end();
    m_system.keepAwake(true);
    m_activated.dispatch();
}

void LifeCycle::onDeactivate() {
    Logger::debug("[Environment] onDeactivate()");
    m_system.keepAwake(false);
    // A repeated deactivation keeps the running timer, so the 240 seconds count from the first
    // one.
    if (m_backgroundTimer)
        return;
    m_backgroundTimer = DeviceLoop::instance().callAfter(BACKGROUND_INACTIVE_CONNECTION_TIMEOUT, [this] {
        Logger::trace("[EnvironmentAndroidBase][onDeactivationTimeout] closing app");
        exit();
    });
}

bool LifeCycle::takeKeystroke(const Keystroke& keystroke) {
    if (keystroke.keyCode != Key::BACK || !keystroke.down)
        return false;
    if (m_orvo)
        m_orvo->onBack();
    postEvent<EvBackButtonPressed>();
    return true;
}

void LifeCycle::exit() {
    // Observers are told first, because nothing can run after the next line.
    m_exiting.dispatch();
    m_system.exit(0);
}

void LifeCycle::crashApp() {
    m_system.exit(-1);
}

} // namespace quintfell
