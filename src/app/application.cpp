#include "app/application.h"

#include "bindings/game_types.h"
#include "core/console/console_events.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/serialization/type_factory.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "core/timers/timers.h"
#include "display/content_readers.h"
#include "display/root/ev_screenshot_required.h"
#include "display/root/root.h"
#include "environment/logon/remapper.h"
#include "environment/shop/payments.h"
#include "environment/social/socials.h"
#include "graphics/frame_link_counter.h"
#include "network/connection.h"
#include "resources/res_pack_manager.h"
#include "ui/ui_types.h"

namespace quintfell {

// Registers all types that packs and descriptions can name. Does this only once, because the tables last as long as the
// process, and tests run many applications in one process.
static void registerTypesOnce() {
    static bool isDone = false;
    if (std::exchange(isDone, true))
        return;
    registerDisplayReaders();
    registerUITypes(TypeFactory::instance());
    registerGameTypes(TypeFactory::instance());
}

Application::Application(Root& root, const Launch& launch, ILoggerSink& terminal, SoundOutput& loudspeaker)
    : m_root(root),
      m_launch(launch),
      m_console(root.nativeCanvas(), [this] { return m_environment.makeReport(); }),
      m_playerInfo("player_info", launch.dataFolder),
      m_questions(m_questionCanvas, root.stageSize()),
      m_phone(m_questions, launch.environment.installFolder, launch.dataFolder),
      m_environment(launch.environment, m_phone, m_playerInfo),
      m_logReporter(m_environment.logsUploadUrlOrNull(), m_environment.localData().getPlayerIDOrNull()),
      m_secondarySinks(m_logReporter, terminal),
      m_uiGlobals(makeHost()),
      m_sounds(loudspeaker, m_playerInfo, static_cast<std::uint32_t>(Clock::now())),
      m_reports(*this, terminal) {
    Logger::connect(&m_sinks);
    m_loadingCanvas.attachTo(root.nativeCanvas());
    m_questionCanvas.attachTo(root.nativeCanvas());
    m_exiting = m_environment.lifeCycle().exiting().addObserver([this] {
        m_exiting.end();
        if (m_connection)
            m_connection->stop();
    });
    m_screenshots = EventsQueue::instance().subscribe<EvScreenshotRequired>(
        [this](auto& request) { request.send(m_root.getBlurredScreenShot(request.blur(), request.scale())); });

    const auto explain = [](auto&) {
        Logger::custom1("There is no connection yet: the log-on has not named a game server");
    };
    m_unconnected = {EventsQueue::instance().subscribe<EvConnectionRequested>(explain),
                     EventsQueue::instance().subscribe<EvSendNetworkMessage>(explain)};

    registerTypesOnce();
    m_uiGlobals.options().readResources(); // the error window may need them before any pack is loaded
    if (launch.preparePhone)
        launch.preparePhone(m_phone);
    m_flow.start();
    m_reports.start();
    if (launch.show.empty())
        EventsQueue::instance().callLater(
            whileAlive(*this, [this] { m_phone.browser.deliverStartAddress(m_launch.startAddress); }));
}

Application::~Application() = default;

void Application::close() {
    m_toolbox.close();
    m_flow.close();
    m_reports.close();
    ResPackManager::resumePacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
    Logger::connect(nullptr);
}

UIHost Application::makeHost() {
    const auto countProducts = [this](std::string_view group) {
        return static_cast<int>(m_environment.payments().productsOf(group).size());
    };
    return {
        .canReloadGame = [this] { return m_environment.canReloadGame(); },
        .reloadGame = [this] { m_environment.reloadGame(); },
        .relogon = [this] { m_environment.relogon(); },
        .showAppStore = [this] { m_environment.showAppStore(); },
        .crashApp = [this] { m_environment.lifeCycle().crashApp(); },
        .exitApp = [this] { m_environment.lifeCycle().exit(); },
        .canSendSocialRequests = [this] { return m_environment.socials().requests().isAvailable(); },
        .canShare = [this] { return m_environment.socials().canShare(); },
        .canRemap = [this] { return m_environment.remapper().isAvailable(); },
        .postConsoleCommand = EvConsoleCommand::post,
        .countProductsInGroup = countProducts,
        .productsChanged = [this]() -> IObservable& { return m_environment.payments().productsChanged(); },
        .playerInfo = [this]() -> LocalStorage& { return m_playerInfo; },
    };
}

void Application::tick() {
    FrameTimer::globalTimer().nextFrame();
    RealTimer::globalTimer().nextFrame();
    FrameLinkCounter::setTime(FrameTimer::globalTimer().time());
    m_flow.showDueErrors();
    m_sounds.tick();
    EventsQueue::instance().processAll();
    m_flow.overlay().tick();
    m_toolbox.tick();
    m_questions.tick();
}

void Application::onResize(Size stage) {
    m_sounds.onResize(stage.width);
    m_flow.onResize(stage);
    m_questions.onResize(stage);
}

void Application::onMouseMove(Point place) {
    m_flow.overlay().onMouseMove(place);
}

void Application::onNativeMouseUp(Point) {
    m_flow.overlay().onNativeMouseUp();
}

void Application::onZooming(double factor, Point pivot) {
    m_flow.overlay().onZooming(factor, pivot);
}

bool Application::takeKeystroke(const Keystroke& keystroke) {
    if (m_console.takeKeystroke(keystroke))
        return true;
    if (keystroke.down && keystroke.keyCode == Key::BACK && m_questions.handleBackButton())
        return true;
    return m_environment.lifeCycle().takeKeystroke(keystroke);
}

// Ctrl+R reloads the loose files, so that a developer sees their changes.
void Application::onKeystroke(const Keystroke& keystroke) {
    if (keystroke.down && keystroke.ctrl && keystroke.keyCode == letterKey('R'))
        ResPackManager::rawResRefresh();
}

void Application::onFullScreen(bool on) {
    Logger::trace(concat("Fullscreen ", on));
    m_flow.overlay().onFullScreen(on);
}

void Application::onActivate(bool active) {
    Logger::trace(concat("[Application] OnActivate ( ", active, " )"));
    if (active)
        ResPackManager::resumePacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
    else
        ResPackManager::delayPacksReading(ResPackManager::PACK_READING_DELAY_REASON_DEACTIVATION);
    m_flow.onActivate(active);
    m_environment.lifeCycle().onActivate(active);
}

void Application::onUncaughtError(const std::exception_ptr& thrown) {
    try {
        std::rethrow_exception(thrown);
    } catch (const std::exception& error) {
        const std::string payload = writeJson(ValueMap{{"message", error.what()}}, 1);
        ErrorHandler::fatalError(concat("[Application][Uncaught error][", payload, "]"));
    } catch (...) {
        ErrorHandler::fatalError("[Application][Uncaught exception][null]");
    }
    m_environment.lifeCycle().crashAfterSuspend();
}

bool Application::renewConnection() {
    try {
        const LocalStorage localServer("game_server", m_launch.dataFolder);
        m_connection = std::make_unique<Connection>(m_environment.connectionSettings(localServer));
        m_unconnected = {};
        return true;
    } catch (const DataError& fault) {
        Logger::error(concat("[Application][renewConnection] ", fault.what()));
        return false;
    }
}

void Application::disconnect() {
    if (m_connection)
        EventsQueue::instance().callLater(
            whileAlive(*m_connection, [connection = m_connection.get()] { connection->stop(); }));
}

InetAddr Application::serverAddress() const {
    if (m_connection && m_connection->effectiveAddr().isValid())
        return m_connection->effectiveAddr();
    const ConnectionParams* params = m_environment.connectionParamsOrNull();
    return params ? params->addr : InetAddr();
}

} // namespace quintfell
