#include "app/screen_flow.h"

#include "app/application.h"
#include "app/loading/loading_screen.h"
#include "app/states/error_overlay.h"
#include "app/states/expansion_overlay.h"
#include "app/states/gameplay_overlay.h"
#include "app/states/login_overlay.h"
#include "app/states/overlay_events.h"
#include "app/states/preload_overlay.h"
#include "app/states/show_overlay.h"
#include "app/states/web_connect_overlay.h"
#include "core/reports/report_handlers.h"
#include "core/text/user_id.h"
#include "core/timers/clock.h"
#include "environment/logon/remapper.h"
#include "environment/shop/payments.h"
#include "environment/tracking/google_analytics_handler.h"
#include "environment/web/report_type.h"
#include "platform/loop/device_loop.h"
#include "platform/services/phone_services.h"
#include "resources/client_file_loader.h"
#include "servermodel/config/game_options.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

static const InetAddr DEFAULT_ADDR{"127.0.0.1", 14000};

static GoogleAnalyticsHandler& analytics() {
    return GoogleAnalyticsHandler::instance();
}

static std::string platformInfo() {
    return concat(DeviceSystem::manufacturer(), ": ", DeviceSystem::os());
}

ScreenFlow::ScreenFlow(Application& application) : m_application(application) {}

ScreenFlow::~ScreenFlow() = default;

void ScreenFlow::start() {
    followEvents();
    stateLoading();
    hurryStart();
}

// Makes the start faster. The start is a long chain of events, and each event would wait for the next frame. So until
// the player is logged in or an error occurs, events are also delivered whenever the device loop has served something.
void ScreenFlow::hurryStart() {
    m_hurry = DeviceLoop::instance().onServed([this] {
        if (!m_dueErrors.empty() || (!m_loadingScreen && !isIn<LoginOverlay>()))
            m_hurry.end();
        else if (m_isActive)
            EventsQueue::instance().processAll();
    });
}

void ScreenFlow::close() {
    m_hurry.end();
    m_subscriptions.clear();
    changeOverlay(std::make_unique<DummyOverlay>());
    if (m_expansion)
        ClientFileLoader::unRegisterStorage(m_expansion);
}

template <class Event, class Handler>
void ScreenFlow::on(Handler handler) {
    m_subscriptions.push_back(EventsQueue::instance().subscribe<Event>(std::move(handler)));
}

void ScreenFlow::followEvents() {
    on<EvEnviromentInitComplete>([this](auto& event) {
        m_logonResult = {event.success, event.statusCode};
        tryStartLogin();
    });
    on<EvExpansionOverlayComplete>([this](auto& event) { onExpansionOverlayComplete(event.success); });
    on<EvPreloadOverlayComplete>([this](auto& event) { onPreloadOverlayComplete(event.success); });
    on<EvStartWebConnect>([this](auto& event) { onStartLogon(event.initialize); });
    on<EvLoginOverlayComplete>([this](auto& event) { onLoginOverlayComplete(event); });
    on<EvLoginOverlayError>([this](auto& event) { onLoginOverlayError(event); });
    on<EvGameplayOverlayReady>([this](auto&) { onGameplayOverlayReady(); });
    on<EvGameplayOverlayClosed>([this](auto& event) {
        event.reason == EvGameplayOverlayClosed::REASON_CLOSED ? stateLogin(false) : onConnectionLost();
    });
    on<EvRemapComplete>([this](auto&) { m_application.environment().relogon(); });
    on<EvRemapError>([this](auto& event) {
        stateError(event.error == EvRemapError::ERROR_FACEBOOK ? StatusCode::E_FACEBOOK : StatusCode::E_ERROR);
    });
}

void ScreenFlow::changeOverlay(std::unique_ptr<IOverlay> next) {
    try {
        std::exchange(m_overlay, std::move(next))->done();
    } catch (...) {
        m_overlay = std::make_unique<DummyOverlay>(); // the next state hasn't run, so it can't be ticked or ended
        throw;
    }
    m_overlay->run();
}

void ScreenFlow::onResize(Size stage) {
    if (m_loadingScreen)
        m_loadingScreen->onResize(stage);
    m_overlay->onResize(stage);
}

void ScreenFlow::onActivate(bool active) {
    m_isActive = active;
    if (active)
        m_reactivationTimestamp = Clock::now();
    m_overlay->onActivate(active);
}

// Loading

// Shows the loading screen and runs the first step that isn't complete. Called at the launch and for each new attempt
// after a failure.
void ScreenFlow::stateLoading() {
    Root& root = m_application.root();
    const Launch& launch = m_application.launch();
    m_loadingScreen = std::make_unique<LoadingScreen>(m_application.loadingCanvas(), root.stageSize(), launch.loading,
                                                      m_application.phone().browser, launch.userInfo);
    m_loadingScreen->update(LoadingProgress::Phase::APPLICATION, 1);
    if (m_expansionComplete)
        changeOverlay(std::make_unique<PreloadOverlay>(m_application.environment()));
    else
        changeOverlay(std::make_unique<ExpansionOverlay>(m_application.phone().expansion,
                                                         m_application.environment().useExpansion(), m_expansion));
}

void ScreenFlow::onExpansionOverlayComplete(bool success) {
    if (!success)
        return stateError(StatusCode::E_ERROR);
    m_expansionComplete = true;
    changeOverlay(std::make_unique<PreloadOverlay>(m_application.environment()));
}

void ScreenFlow::onPreloadOverlayComplete(bool success) {
    if (!success)
        return stateError(StatusCode::E_ERROR);
    m_preloadComplete = true;
    GameOptions::readResources();
    UIGlobalsCache::instance().options().readResources();
    if (m_application.launch().show.empty())
        return tryStartLogin();
    finishLoadingScreenIfAny(true);
    changeOverlay(std::make_unique<ShowOverlay>(m_application.root(), m_application.launch().show));
}

void ScreenFlow::finishLoadingScreenIfAny(bool success) {
    Logger::trace(concat("[Application] hideLoadingScreenIfAny( ", success, " )"));
    analytics().trackTimerStop("LOADING_TIME", success ? "Loading success" : "Loading failed");
    m_loadingScreen.reset();
}

// Logging on and in

void ScreenFlow::onStartLogon(bool initialize) {
    if (!m_preloadComplete) {
        stateLoading();
    } else if (!isIn<WebConnectOverlay>()) {
        changeOverlay(std::make_unique<WebConnectOverlay>(m_application.root()));
        analytics().trackScreen("WEB_CONNECT");
    }
    if (initialize) {
        m_logonResult.reset();
        m_application.environment().startInitialize();
    }
}

void ScreenFlow::tryStartLogin() {
    if (!m_preloadComplete || !m_logonResult)
        return;
    if (!m_logonResult->success)
        stateError(m_logonResult->statusCode);
    else if (m_application.environment().connectionParamsOrNull() && !m_application.renewConnection())
        stateError(StatusCode::E_ERROR);
    else
        stateLogin(true);
}

void ScreenFlow::stateLogin(bool autologinAllowed) {
    finishLoadingScreenIfAny(true);
    changeOverlay(std::make_unique<LoginOverlay>(m_application.environment(), m_application.root(), autologinAllowed,
                                                 DEFAULT_ADDR));
    analytics().trackScreen("LOGIN");
}

void ScreenFlow::onLoginOverlayComplete(const EvLoginOverlayComplete& login) {
    Environment& environment = m_application.environment();
    const std::string playerId = userIdToString(login.userId);
    if (environment.localData().getPlayerIDOrNull() != playerId)
        environment.localData().setPlayerID(playerId);

    if (environment.showStats())
        m_application.root().showStats();
    changeOverlay(std::make_unique<GameplayOverlay>(environment, m_application.root(), login.userId,
                                                    std::bind_front(&Application::sendConsoleLog, &m_application)));
    analytics().trackScreen("GAME");
    analytics().trackEventTAG("APPLICATION", "GAME");
    analytics().trackEventTAG("PLAYER", "LOGGED_IN", playerId);
    environment.sendBackendReport(ReportType::CONNECTED, platformInfo(), login.connectionAddr);
    m_application.logReporter().discard();
}

void ScreenFlow::onLoginOverlayError(const EvLoginOverlayError& failure) {
    stateError(failure.reason);
    m_application.environment().sendBackendReport(ReportType::LOGIN_ERROR, failure.toString(), failure.connectionAddr);
}

// Playing

void ScreenFlow::onGameplayOverlayReady() {
    finishLoadingScreenIfAny(true);
    m_overlay->onGameReady();
    m_application.environment().payments().updateInfo();
}

// Logs on and in again without an error screen if the game is or was just in the background, because a phone closes the
// connections of such programs.
void ScreenFlow::onConnectionLost() {
    const bool isJustBack =
        m_reactivationTimestamp && Clock::now() - *m_reactivationTimestamp < SILENT_REACTIVATION_TIMEOUT;
    if (!m_isActive || isJustBack)
        m_application.environment().startInitialize();
    else
        stateError(StatusCode::E_ERROR);
    BackendUserLogHandler::sendReport("ConnectionLost", platformInfo());
}

// Errors

void ScreenFlow::stateError(StatusCode code) {
    if (isIn<ErrorOverlay>())
        return analytics().trackEventTAG("APPLICATION", "CRITICAL", getName(code));
    finishLoadingScreenIfAny(false);
    analytics().trackEventTAG("APPLICATION", "ERROR", getName(code));
    m_dueErrors.push_back(code);
}

void ScreenFlow::showDueErrors() {
    for (const StatusCode code : std::exchange(m_dueErrors, {})) {
        try {
            analytics().trackScreen("MESSAGE_" + getName(code));
            changeOverlay(std::make_unique<ErrorOverlay>(m_application.root(), code));
            m_application.disconnect();
        } catch (const std::exception& fault) {
            Logger::error(concat("[Application][stateError] ", fault.what()));
            m_overlay = std::make_unique<DummyOverlay>();
            return m_application.environment().lifeCycle().crashApp();
        }
    }
}

} // namespace quintfell
