#include "resources/res_pack_file_based.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/loop/device_loop.h"
#include "resources/res_pack_manager.h"

#include <utility>

namespace quintfell {

static constexpr std::chrono::seconds UNTIL_NEXT_TRIES(30);

ResPackFileBased::ResPackFileBased(const Archive& record, std::string_view className)
    : ResPack(record, className), m_fileUrl(record.getIdentifier("filePath")), m_fileSize(progress().total) {}

void ResPackFileBased::unloadSourceData() {
    m_reading.end();
    ResPack::unloadSourceData();
}

void ResPackFileBased::fetch() {
    setState(STATE_FETCHING);
    const auto onLoaded = [this](const LoadedFile& file) { onFileLoaded(file); };
    const auto onProgress = [this](std::int64_t loaded, std::int64_t total) {
        setProgress({loaded, total > 0 ? total : m_fileSize});
    };
    ClientFileLoader::load(m_reading, m_fileUrl, revision(), onLoaded, onProgress);
}

void ResPackFileBased::onFileLoaded(const LoadedFile& file) {
    if (!file.ok()) {
        Logger::warning(logLine(concat("fetchingErrorHandler: ", file.error)));
        if (++m_failedTries >= MAX_FETCH_TRY) {
            // Pictures that are on the screen don't ask again.
            m_reading = DeviceLoop::instance().callAfter(UNTIL_NEXT_TRIES, [this] { fetch(); });
            return handlePassingError(concat("fetch retry limit: ", std::exchange(m_failedTries, 0)));
        }
        Logger::warning(logLine(concat("fetch retry: ", m_failedTries)));
        return fetch();
    }
    m_failedTries = 0;
    Logger::trace(logLine("fetchCompleteHandler: " + m_fileUrl));
    const auto size = static_cast<std::int64_t>(file.data.bytes().size());
    setProgress({size, size});
    if (size != m_fileSize)
        Logger::error(logLine(concat("file size mismatch: expected=", m_fileSize, " available=", size)));
    ResPackManager::schedulePackReading(m_reading, [this, data = file.data] { startReadingData(data); });
}

} // namespace quintfell
