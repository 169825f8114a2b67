#include "sound/track.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "core/text/path_utils.h"
#include "platform/net/http_client.h"
#include "platform/sound/sound_reader.h"
#include "resources/file_content.h"
#include "resources/res_pack_manager.h"

#include <utility>

namespace quintfell {

using namespace std::chrono_literals;

static constexpr auto BUFF_TIME = 3000ms;
static constexpr std::int64_t ENOUGH_TO_BEGIN = 64 << 10; // bytes

void Track::setVolume(double volume) {
    m_volume = volume;
    if (m_channel)
        m_channel->setVolume(m_mute ? 0 : m_volume);
}

void Track::setMute(bool mute) {
    m_mute = mute;
    setVolume(m_volume);
}

void Track::play() {
    m_isWaitForStart = !isReadyToPlay();
    if (m_isWaitForStart || isPlaying())
        return;
    try {
        const SoundOutput::Start from{.position = std::exchange(m_savedPosition, 0ms), .volume = m_mute ? 0 : m_volume};
        m_channel = start(from, [this] { m_completed(); });
        if (!m_channel)
            Logger::debug("All channels are busy, coundn't play stream track");
    } catch (const DataError& error) {
        Logger::error(concat("[Track][play][", error.what(), " ]"));
    }
    if (!m_channel)
        errorNotice();
}

void Track::stop() {
    m_isWaitForStart = false;
    m_savedPosition = 0ms;
    m_channel.reset();
}

void Track::pause() {
    m_isWaitForStart = false;
    if (!m_channel)
        return;
    m_savedPosition = m_channel->position();
    m_channel.reset();
}

void Track::onReady() {
    const bool starts = m_isWaitForStart || isPlaying();
    stop();
    if (starts)
        play();
}

TrackStream::TrackStream(SoundOutput& output, std::string address) : Track(output), m_address(std::move(address)) {
    if (isWebAddress(m_address))
        download();
}

void TrackStream::download() {
    m_isReady = false;
    m_file = std::make_shared<ArrivingSound>();
    const auto append = [file = m_file](std::span<const std::uint8_t> piece) {
        file->bytes.insert(file->bytes.end(), piece.begin(), piece.end());
    };
    m_loading = HttpClient::instance().send(
        {.url = m_address, .timeout = {}, .takePiece = append},
        [this](const HttpResponse& response) { onLoaded(response); },
        [this](std::int64_t received, std::int64_t total) { onProgress(received, total); });
}

// Tries only once to read the beginning. If that fails, the format needs the whole file.
void TrackStream::onProgress(std::int64_t received, std::int64_t total) {
    if (total == 0 || received < ENOUGH_TO_BEGIN || std::exchange(m_isTried, true))
        return;
    m_file->total = static_cast<std::size_t>(total);
    try {
        const SoundReader reader(m_file);
    } catch (const DataError&) {
        return;
    }
    begin();
}

void TrackStream::onLoaded(const HttpResponse& response) {
    if (!response.ok()) {
        const std::string fault = response.status == 0 ? response.error : concat("status ", response.status);
        Logger::error(concat("[TrackStream][OnErrorOccur][", m_address, ": ", fault, " ]"));
        return errorNotice();
    }
    m_file->total = m_file->bytes.size();
    if (!m_isReady)
        begin();
}

void TrackStream::begin() {
    m_isReady = true;
    onReady();
}

std::unique_ptr<PlayingSound> TrackStream::start(const SoundOutput::Start& from, SoundOutput::Completed completed) {
    return m_file ? m_output.playArriving(m_file, BUFF_TIME, from, std::move(completed))
                  : m_output.playFile(m_address, BUFF_TIME, from, std::move(completed));
}

TrackRes::TrackRes(SoundOutput& output, std::string_view resourceId)
    : Track(output), m_resHandler(ResPackManager::getHandler(resourceId)) {
    m_resHandler.acquire(m_loaded, [this] { onLoaded(); });
}

void TrackRes::onLoaded() {
    if (const auto file = m_resHandler.res<SoundFile>()) {
        m_file = {file, &file->bytes()};
        onReady();
    }
}

std::unique_ptr<PlayingSound> TrackRes::start(const SoundOutput::Start& from, SoundOutput::Completed completed) {
    return m_output.playBytes(m_file, BUFF_TIME, from, std::move(completed));
}

} // namespace quintfell
