#include "platform/services/expansion_downloader.h"

#include "core/serialization/replace_file.h"
#include "core/text/bytes.h"
#include "core/text/string_utils.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "platform/net/http_client.h"

#include <array>

namespace quintfell {

namespace {

constexpr std::string_view PACKAGE_NAME = "com.brasswick.quintfell";

struct DownloadStateTexts {
    std::string_view name;
    std::string_view message;
};

// In the order of the states.
constexpr std::array<DownloadStateTexts, 5> DOWNLOAD_STATES{{
    {"DOWNLOADING", "Downloading the game's files"},
    {"PAUSED_NETWORK_UNAVAILABLE", "The download waits for a network"},
    {"FAILED_FETCHING_URL", "The game's files could not be found"},
    {"FAILED_STORAGE", "The game's files could not be saved"},
    {"FAILED", "The download has failed"},
}};

bool trySaveArchive(const std::filesystem::path& file, const Value::Bytes& bytes) {
    try {
        std::filesystem::create_directories(file.parent_path());
        replaceFile(file, textOf(bytes));
        return true;
    } catch (const std::system_error&) {
        return false;
    }
}

} // namespace

std::string_view ExpansionDownloader::stateText(State state) {
    return DOWNLOAD_STATES.at(static_cast<std::size_t>(state)).name;
}

void ExpansionDownloader::require(std::int32_t versionCode, std::int64_t size) {
    const std::string version = StringUtils::formatUIntWithLeadingZeros(static_cast<std::uint32_t>(versionCode), 7);
    m_file = m_dataFolder / "Android/obb" / PACKAGE_NAME / concat("main.", version, ".", PACKAGE_NAME, ".obb");
    m_size = size;
}

bool ExpansionDownloader::isPresent() const {
    std::error_code fault;
    const std::uintmax_t size = std::filesystem::file_size(m_file, fault);
    return !fault && fits(size);
}

void ExpansionDownloader::download() {
    m_work = DeviceLoop::instance().callAfter({}, [this] { begin(); });
}

void ExpansionDownloader::begin() {
    if (trouble.pauses)
        return tell(State::PAUSED_NETWORK_UNAVAILABLE);
    if (m_source.empty())
        return tell(State::FAILED_FETCHING_URL);
    m_work = HttpClient::instance().send(
        {.url = m_source, .timeout = {}}, [this](HttpResponse response) { finish(std::move(response)); },
        [this](std::int64_t loaded, std::int64_t total) { m_progress.call(loaded, total); });
    tell(State::DOWNLOADING);
}

void ExpansionDownloader::finish(HttpResponse response) {
    if (!response.ok() || !fits(response.body.size()))
        return tell(State::FAILED);
    m_work = Worker::instance().run(
        [file = m_file, body = std::move(response.body)] { return trySaveArchive(file, body); },
        [this](bool isSaved) { isSaved ? m_completed.dispatch() : tell(State::FAILED_STORAGE); });
}

void ExpansionDownloader::tell(State state) {
    m_status.call(state, DOWNLOAD_STATES.at(static_cast<std::size_t>(state)).message);
}

} // namespace quintfell
