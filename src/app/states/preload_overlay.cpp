/*
 * Obtains the device's identifier while the index and then the packs are loading, and reports
 * success when both tasks are complete. run() starts the two tasks; onIndexLoaded() starts the
 * packs and asks for the progress text. The identifier's callback and onPacksLoaded() each store
 * their time and call tryFinish(), so whichever comes last posts the completion. A failed index or
 * pack goes to failPreload() instead.
 */
#include "app/states/preload_overlay.h"

#include "app/loading/loading_events.h"
#include "app/states/overlay_events.h"
#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/text/path_utils.h"
#include "core/timers/clock.h"
#include "environment/environment.h"
#include "environment/settings/compile_info.h"
#include "resources/head_start.h"
#include "resources/res_events.h"
#include "resources/res_pack_manager.h"
#include "servermodel/config/game_options.h"

namespace quintfell {

using PreloadProgress = EvPreloadOverlayProgress;

// Serves as the failure path for both the index and the packs. The error is posted before the
// unsuccessful completion.
static void failPreload() {
    postEvent<EvPreloadOverlayError>();
    postEvent<EvPreloadOverlayComplete>(false);
}

// Packs from the web are loaded one after the other, because parallel downloads would only slow each other down. Packs
// on this device are loaded in parallel, so that several can be decoded at once.
PreloadOverlay::PreloadOverlay(Environment& environment)
    : m_environment(environment),
      m_packsLoader(isWebAddress(environment.clientRootUrl()) ? PacksLoader::IN_SERIES : PacksLoader::IN_PARALLEL) {}

void PreloadOverlay::run() {
    Logger::info("[PreloadOverlay][run]");
    // Must come before the requests, because their callbacks measure from this moment.
    m_startTime = Clock::now();
    m_environment.requestDeviceId(m_deviceId, [this] {
        m_timeRequestDeviceId = elapsed();
        tryFinish();
    });
    using Index = EvResIndexLoadComplete;
    // Both outcomes are subscribed to before initFromUrl() starts the loading, so neither can be
    // missed.
    m_indexLoaded = EventsQueue::instance().subscribe<Index>(Index::OK_ID, [this](Index&) { onIndexLoaded(); });
    m_indexFailed = EventsQueue::instance().subscribe<Index>(Index::ERROR_ID, [](Index&) { failPreload(); });
    ResPackManager::overrideResourcesRevision(CompileInfo::instance().revision);
    ResPackManager::initFromUrl(m_environment.clientRootUrl(), m_environment.locales());
}

void PreloadOverlay::done() {
    Logger::info("[PreloadOverlay][done]");
    HeadStart::end();
}

void PreloadOverlay::onIndexLoaded() {
    // The index is handled once: with both subscriptions ended, another index event can neither
    // start the packs again nor report a failure.
    m_indexLoaded.end();
    m_indexFailed.end();
    postEvent<PreloadProgress>(1, PreloadProgress::TYPE_PROGRESS_INDEX);
    startPreloadPacks();
    fetchProgressText();
}

void PreloadOverlay::startPreloadPacks() {
    // Set before start(), so that the flag ends up false even if the loader completes at once.
    m_isLoadingPacks = true;
    const bool isInSeries = m_packsLoader.mode() == PacksLoader::IN_SERIES;
    Logger::info(concat("[PreloadOverlay][startPreloadPacks] ", isInSeries ? "in series " : " in parallel", " mode"));
    const auto completed = [this] { onPacksLoaded(); };
    m_packsLoader.start(ResPackManager::getPreloads(), completed, failPreload);
}

void PreloadOverlay::fetchProgressText() {
    IResHandler& text = ResPackManager::getHandler(GameOptions::PRELOADER_PROGRESS_TEXT);
    // The text is optional. If it isn't available, the callback just returns, and tryFinish()
    // doesn't wait for it.
    text.acquire(m_progressText, [this, &text] {
        if (!text.available())
            return;
        postEvent<EvLoadingTextReady>(text.asText());
        m_progressText.end();
    });
}

void PreloadOverlay::tick() {
    if (m_isLoadingPacks)
        postEvent<PreloadProgress>(m_packsLoader.progress(), PreloadProgress::TYPE_PROGRESS_PACKS);
}

void PreloadOverlay::onPacksLoaded() {
    // Stops tick() from posting the loader's progress after the final value 1 below.
    m_isLoadingPacks = false;
    m_timePacksLoading = elapsed();
    postEvent<PreloadProgress>(1, PreloadProgress::TYPE_PROGRESS_PACKS);
    postEvent<PreloadProgress>(1, PreloadProgress::TYPE_PROGRESS_INIT_RESOURCES);
    tryFinish();
}

void PreloadOverlay::tryFinish() {
    // Tests whether the times exist, not their values, so a task that took 0 ms counts as
    // complete. If the identifier arrives after 40 ms and the packs after 900 ms, the first call
    // returns here and the second one reports both times.
    if (!m_timeRequestDeviceId || !m_timePacksLoading)
        return;
    const std::string deviceId = concat("deviceId: ", *m_timeRequestDeviceId);
    const std::string packs = concat("packs: ", *m_timePacksLoading);
    Logger::info(concat("[PreloadOverlay] done ", deviceId, " ms, ", packs, " ms"));
    BackendUserLogHandler::sendReport("PreloadOverlay", concat(deviceId, ", ", packs));
    postEvent<EvPreloadOverlayComplete>(true);
}

// Both times count from run(), so the packs' time includes the loading of the index.
std::int64_t PreloadOverlay::elapsed() const {
    return Clock::now() - m_startTime;
}

} // namespace quintfell
