#include "app/client.h"

#include "app/application.h"
#include "app/loading/error_compability_window.h"
#include "environment/settings/locale.h"
#include "environment/tracking/google_analytics_handler.h"
#include "graphics/caps.h"
#include "platform/device/device_compability_test.h"

#include <algorithm>

namespace quintfell {

// Returns the pixels for one unit of the stage. The device test assumes that a device can be turned to landscape. An
// upright window stays upright, so the test gets its width for both sides, and the game fits that width.
static double scaleOf(Size window) {
    return DeviceCompabilityTest({.version = "AND", .screen = {window.width, std::min(window.width, window.height)}})
        .scale();
}

Client::Client(Launch launch, Window& window, ILoggerSink& terminal, SoundOutput& loudspeaker)
    : m_launch(std::move(launch)),
      m_isCompatible(DeviceCompabilityTest(DeviceSystem::describe(window)).compatible()),
      m_root(
          window, [this](Size size) { return m_isCompatible ? scaleOf(size) : 1; },
          [this, &terminal, &loudspeaker](Root&) { return makeGame(terminal, loudspeaker); }),
      m_windowClosed(window.onExit([this] { onWindowClosed(); })) {
    Locale::initializeStatic(DeviceSystem::preferredLanguages(), {"en"}, "en");
    const DeviceCompabilityTest device(DeviceSystem::describe(window));
    device.logReport();
    Caps::init({.screenDpi = device.dpi(),
                .width = device.maxWidth(),
                .height = device.maxHeight(),
                .canPlayStreamVideo = device.canPlayStreamVideo(),
                .emulateHover = m_launch.hasTouchScreen,
                .canLoadPacksConcurrently = device.canLoadPacksConcurrently()});
    m_root.setBgColor(0x3B2A33);

    GoogleAnalyticsHandler& tracker = GoogleAnalyticsHandler::instance();
    tracker.trackEventTAG("APPLICATION", "START");
    tracker.trackEventTAG("APPLICATION_STATE", "CLIENT");
    if (!m_isCompatible)
        return;
    tracker.trackTimerStart("LOADING_TIME");
    m_launch.loading.update(LoadingProgress::Phase::PROGRAM, 1);
    tracker.trackEventTAG("APPLICATION", "LOADING_STARTED");
}

Client::~Client() {
    if (m_application)
        m_application->close();
}

std::unique_ptr<IGame> Client::makeGame(ILoggerSink& terminal, SoundOutput& loudspeaker) {
    if (!m_isCompatible)
        return std::make_unique<ErrorCompabilityWindow>(m_root);
    GoogleAnalyticsHandler::instance().trackEventTAG("APPLICATION", "LOADING_FINISHED");
    m_launch.loading.update(LoadingProgress::Phase::CLIENT, 1);
    GoogleAnalyticsHandler::instance().trackEventTAG("APPLICATION_STATE", "MAIN");
    m_launch.loading.update(LoadingProgress::Phase::ROOT, 1);
    auto application = std::make_unique<Application>(m_root, m_launch, terminal, loudspeaker);
    m_application = *application;
    m_exitWanted = application->phone().system.onExit([this](int code) { m_exitCode = code; });
    return application;
}

void Client::onWindowClosed() {
    if (m_application)
        m_application->environment().lifeCycle().exit();
    else
        m_exitCode = 0;
}

void Client::onUncaughtError(const std::exception_ptr& thrown) {
    if (!m_application)
        std::rethrow_exception(thrown);
    m_application->onUncaughtError(thrown);
}

} // namespace quintfell
