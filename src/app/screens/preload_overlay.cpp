#include "app/screens/preload_overlay.h"

#include "app/loading/loading_events.h"
#include "app/screens/overlay_events.h"
#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/timers/clock.h"
#include "environment/environment.h"
#include "environment/settings/compile_info.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

using PreloadProgress = EvPreloadOverlayProgress;

static void failPreload() {
    postEvent<EvPreloadOverlayError>();
    postEvent<EvPreloadOverlayComplete>(false);
}

void PreloadOverlay::run() {
    Logger::info("[PreloadOverlay][run]");
    m_startTime = Clock::now();
    m_environment.requestDeviceId(m_deviceId, [this] { m_timeRequestDeviceId = elapsed(); });
    if (ResPackManager::hasSoundIndexOf(m_environment.clientRootUrl()))
        return onIndexLoaded();

    using Index = EvResIndexLoadComplete;
    m_indexLoaded = EventsQueue::instance().subscribe<Index>(Index::OK_ID, [this](Index&) { onIndexLoaded(); });
    m_indexFailed = EventsQueue::instance().subscribe<Index>(Index::ERROR_ID, [](Index&) { failPreload(); });
    ResPackManager::overrideResourcesRevision(CompileInfo::instance().revision);
    ResPackManager::initFromUrl(m_environment.clientRootUrl(), m_environment.locales());
}

void PreloadOverlay::done() {
    Logger::info("[PreloadOverlay][done]");
}

void PreloadOverlay::onIndexLoaded() {
    m_indexLoaded.end();
    m_indexFailed.end();
    postEvent<PreloadProgress>(1, PreloadProgress::TYPE_PROGRESS_INDEX);
    startPreloadPacks();
    fetchProgressText();
}

void PreloadOverlay::startPreloadPacks() {
    m_step = STEP_PRELOAD_PACKS;
    Logger::info("[PreloadOverlay][startPreloadPacks] in series  mode");
    const auto onLoaded = [this] {
        postEvent<PreloadProgress>(1, PreloadProgress::TYPE_PROGRESS_PACKS);
        m_step = STEP_PRECACHE_RESOURCES;
    };
    m_packsLoader.start(ResPackManager::getPreloads(), onLoaded, failPreload);
}

void PreloadOverlay::fetchProgressText() {
    IResHandler& text = ResPackManager::getHandler(GameOptions::PRELOADER_PROGRESS_TEXT);
    text.acquire(m_progressText, [this, &text] {
        if (!text.available())
            return;
        postEvent<EvLoadingTextReady>(text.asText());
        m_progressText.end();
    });
}

void PreloadOverlay::tick() {
    if (m_step == STEP_PRELOAD_PACKS) {
        postEvent<PreloadProgress>(m_packsLoader.progress(), PreloadProgress::TYPE_PROGRESS_PACKS);
    } else if (m_step == STEP_PRECACHE_RESOURCES) {
        m_timePacksLoading = elapsed();
        postEvent<PreloadProgress>(1, PreloadProgress::TYPE_PROGRESS_INIT_RESOURCES);
        m_step = STEP_RESOURCES_READY;
    } else if (m_step == STEP_RESOURCES_READY && m_timeRequestDeviceId) {
        finish();
    }
}

void PreloadOverlay::finish() {
    m_step = STEP_DONE;
    const std::string deviceId = concat("deviceId: ", *m_timeRequestDeviceId);
    const std::string packs = concat("packs: ", m_timePacksLoading);
    Logger::info(concat("[PreloadOverlay] done ", deviceId, " ms, ", packs, " ms"));
    BackendUserLogHandler::sendReport("PreloadOverlay", concat(deviceId, ", ", packs));
    postEvent<EvPreloadOverlayComplete>(true);
}

std::int64_t PreloadOverlay::elapsed() const {
    return Clock::now() - m_startTime;
}

} // namespace quintfell
