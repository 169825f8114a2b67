#include "platform/services/expansion_downloader.h"

#include "core/text/string_utils.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "platform/net/http_client.h"
#include "platform/store/partial_file.h"

#include <array>
#include <system_error>
#include <utility>

namespace quintfell {

namespace {

constexpr std::string_view PACKAGE_NAME = "com.brasswick.quintfell";

struct DownloadStateTexts {
    std::string_view name;
    std::string_view message;
};

// The texts are in the order of the states.
constexpr std::array<DownloadStateTexts, 5> DOWNLOAD_STATES{{
    {"DOWNLOADING", "Downloading the game's files"},
    {"PAUSED_NETWORK_UNAVAILABLE", "Waiting for a network connection"},
    {"FAILED_FETCHING_URL", "The game's files could not be found"},
    {"FAILED_STORAGE", "The game's files could not be saved"},
    {"FAILED", "The download has failed"},
}};

constexpr std::size_t MOST_ARCHIVE_BYTES = std::size_t{2} << 30;
constexpr std::size_t PART_SIZE = 256 << 10;

void removeOtherVersions(const std::filesystem::path& file) {
    std::error_code fault;
    std::filesystem::directory_iterator entry(file.parent_path(), fault);
    for (; !fault && entry != std::filesystem::directory_iterator(); entry.increment(fault))
        if (std::error_code ignored; entry->path().extension() == ".obb" && entry->path() != file)
            std::filesystem::remove(entry->path(), ignored);
}

} // namespace

ExpansionDownloader::ExpansionDownloader(const std::filesystem::path& dataFolder)
    : m_folder(dataFolder / "Android/obb" / PACKAGE_NAME) {
    PartialFile::removeAbandoned(m_folder);
}

std::string_view ExpansionDownloader::stateText(State state) {
    return DOWNLOAD_STATES.at(static_cast<std::size_t>(state)).name;
}

void ExpansionDownloader::require(std::int32_t versionCode, std::int64_t size) {
    const std::string version = StringUtils::formatUIntWithLeadingZeros(static_cast<std::uint32_t>(versionCode), 7);
    m_file = m_folder / concat("main.", version, ".", PACKAGE_NAME, ".obb");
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
    removeOtherVersions(m_file);
    try {
        m_archive = std::make_shared<PartialFile>(m_file);
    } catch (const std::system_error&) {
        return tell(State::FAILED_STORAGE);
    }
    m_written = 0;
    m_part.clear();
    m_work = HttpClient::instance().send(
        {.url = m_source,
         .timeout = {},
         .mostBytes = MOST_ARCHIVE_BYTES,
         .takePiece = [this](std::span<const std::uint8_t> piece) { takePiece(piece); }},
        [this](const HttpResponse& response) { finish(response); },
        std::bind_front(&ExpansionDownloader::onHeard, this));
    tell(State::DOWNLOADING);
}

// The first call comes with the response's header, so a file that can't be saved isn't downloaded.
void ExpansionDownloader::onHeard(std::int64_t loaded, std::int64_t total) {
    if (m_archive->hasRoomFor(total - loaded))
        return m_progress.call(loaded, total);
    m_work.end();
    m_archive.reset();
    tell(State::FAILED_STORAGE);
}

void ExpansionDownloader::takePiece(std::span<const std::uint8_t> piece) {
    m_part.reserve(PART_SIZE);
    m_part.insert(m_part.end(), piece.begin(), piece.end());
    if (m_part.size() + piece.size() > PART_SIZE)
        writePart();
}

void ExpansionDownloader::writePart() {
    const auto size = static_cast<std::int64_t>(m_part.size());
    auto write = [archive = m_archive, part = std::exchange(m_part, {}), position = m_written] {
        archive->write(part, position);
        return true;
    };
    Worker::instance().run(std::move(write), [](bool) {}).keepForever();
    m_written += size;
}

void ExpansionDownloader::finish(const HttpResponse& response) {
    writePart();
    if (response.ok() && fits(static_cast<std::uintmax_t>(m_written)))
        return keepArchive();
    m_archive.reset();
    tell(State::FAILED);
}

// Runs an empty job first. Results of the Worker come back in the order of the jobs, so all parts have been written
// when that job returns.
void ExpansionDownloader::keepArchive() {
    const auto keep = [archive = std::exchange(m_archive, nullptr)] { return archive->keep(); };
    m_work = Worker::instance().run([] { return true; },
                                    [this, keep](bool) {
                                        m_work = Worker::instance().run(keep, [this](bool isSaved) {
                                            isSaved ? m_completed.dispatch() : tell(State::FAILED_STORAGE);
                                        });
                                    });
}

void ExpansionDownloader::tell(State state) {
    m_status.call(state, DOWNLOAD_STATES.at(static_cast<std::size_t>(state)).message);
}

} // namespace quintfell
