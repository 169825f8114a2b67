#include "app/states/expansion_overlay.h"

#include "app/loading/loading_events.h"
#include "app/states/overlay_events.h"
#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "environment/tracking/google_analytics_handler.h"
#include "platform/loop/device_loop.h"
#include "platform/store/zip_archive.h"
#include "resources/client_file_loader.h"
#include "resources/expansion_info.h"

namespace quintfell {

namespace {

// Reads client files from the downloaded archive. Several threads may do so at once, but each ZipArchive may only be
// used by one. So each file is read through a new ZipArchive.
class ObbStorage final : public IFileStorage {
public:
    // Throws DataError if the file isn't an archive.
    explicit ObbStorage(std::filesystem::path file) : m_file(std::move(file)) { const ZipArchive archive(m_file); }

    std::optional<Value::Bytes> getFileOrNull(const std::string& path) const override {
        DeviceLoop::instance().postFromAnyThread([path] { Logger::trace("[ObbStorage][getFileOrNull]path: " + path); });
        try {
            return ZipArchive(m_file).read(path);
        } catch (const DataError&) { // the archive was removed in the meantime
            return std::nullopt;
        }
    }

private:
    std::filesystem::path m_file;
};

void postDownloadProgress(double progress) {
    postEvent<EvExpansionOverlayProgress>(progress, EvExpansionOverlayProgress::TYPE_PROGRESS_DOWNLOAD);
}

void onDownloadProgress(std::int64_t loaded, std::int64_t total) {
    Logger::debug("[Android Expansion] Download progress.");
    postDownloadProgress(total <= 0 || loaded >= total ? 1 : static_cast<double>(loaded) / static_cast<double>(total));
}

// Ends this state. The extraction counts as done, because files are read directly from the archive.
void completeExpansion() {
    postEvent<EvExpansionOverlayProgress>(1, EvExpansionOverlayProgress::TYPE_PROGRESS_EXTRACTION);
    postEvent<EvExpansionOverlayComplete>(true);
}

} // namespace

ExpansionOverlay::ExpansionOverlay(ExpansionDownloader& downloader, bool useExpansion,
                                   std::shared_ptr<IFileStorage>& storage)
    : m_downloader(downloader), m_isWanted(useExpansion && downloader.isSupported()), m_storage(storage) {
    if (m_isWanted)
        m_downloader.require(ExpansionInfo::instance().versionCode(), ExpansionInfo::instance().mainPackageSize());
}

void ExpansionOverlay::run() {
    Logger::info("[ExpansionOverlay] run()");
    if (m_isWanted && !m_downloader.isPresent())
        return download();
    if (m_isWanted)
        registerStorage();
    completeExpansion();
}

void ExpansionOverlay::done() {
    Logger::info("[ExpansionOverlay] done()");
}

void ExpansionOverlay::download() {
    Logger::info("[ExpansionOverlay] download()");
    GoogleAnalyticsHandler::instance().trackEventTAG("APPLICATION", "EXPANSION_DOWNLOADING");
    m_download.push_back(m_downloader.onStatus(std::bind_front(&ExpansionOverlay::onStatus, this)));
    m_download.push_back(m_downloader.onProgress(onDownloadProgress));
    m_download.push_back(m_downloader.completed().addObserver([this] { onDownloaded(); }));
    m_downloader.download();
}

void ExpansionOverlay::onStatus(ExpansionDownloader::State state, std::string_view message) {
    const std::string details = concat(ExpansionDownloader::stateText(state), " ", message);
    if (ExpansionDownloader::isPause(state)) {
        Logger::warning("[Android Expansion] Loading paused" + details);
        postEvent<EvUpdateLoadingStatusMessage>(message);
    } else if (ExpansionDownloader::isFailure(state)) {
        m_download.clear();
        postEvent<EvUpdateLoadingStatusMessage>(message);
        Logger::error("[Android Expansion] Expansion loading fail" + details);
        postEvent<EvExpansionOverlayError>();
        postEvent<EvExpansionOverlayComplete>(false);
    } else {
        postEvent<EvClearLoadingStatusMessage>();
    }
}

void ExpansionOverlay::onDownloaded() {
    Logger::info("[Android Expansion] Download complete.");
    postDownloadProgress(1);
    m_download.clear();
    registerStorage();
    completeExpansion();
}

// Lets the file loader use the archive. If the archive can't be read, the files come from the client root.
void ExpansionOverlay::registerStorage() {
    if (m_storage)
        return;
    try {
        m_storage = std::make_shared<ObbStorage>(m_downloader.file());
        ClientFileLoader::registerStorage(m_storage);
    } catch (const DataError& fault) {
        Logger::error(concat("[ExpansionOverlay][registerStorage] ", fault.what()));
    }
}

} // namespace quintfell
