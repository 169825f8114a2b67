#include "sound/track.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "resources/file_content.h"
#include "resources/res_pack_manager.h"

#include <utility>

namespace quintfell {

using namespace std::chrono_literals;

static constexpr auto BUFF_TIME = 3000ms;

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
        m_loading = loadFile(m_address, [this](const LoadedFile& file) { onLoaded(file); });
}

void TrackStream::onLoaded(const LoadedFile& file) {
    if (!file.ok()) {
        Logger::error(concat("[TrackStream][OnErrorOccur][", file.error, " ]"));
        return errorNotice();
    }
    const auto data = std::make_shared<const Value>(file.data);
    m_download = {data, &data->bytes()};
    onReady();
}

std::unique_ptr<PlayingSound> TrackStream::start(const SoundOutput::Start& from, SoundOutput::Completed completed) {
    return m_download ? m_output.playBytes(m_download, from, std::move(completed))
                      : m_output.playFile(m_address, BUFF_TIME, from, std::move(completed));
}

TrackRes::TrackRes(SoundOutput& output, std::string_view resourceId)
    : Track(output), m_resHandler(ResPackManager::getHandler(resourceId)) {
    m_resHandler.acquire(m_loaded, [this] { onLoaded(); });
}

void TrackRes::onLoaded() {
    const auto file = m_resHandler.res<SoundFile>();
    if (!file)
        return;
    try {
        m_clip = m_output.decode(file->bytes());
    } catch (const DataError& error) {
        Logger::error(concat("[TrackRes][", m_resHandler.debug_referenceName(), "] ", error.what()));
        return;
    }
    onReady();
}

std::unique_ptr<PlayingSound> TrackRes::start(const SoundOutput::Start& from, SoundOutput::Completed completed) {
    return m_output.play(m_clip, from, std::move(completed));
}

} // namespace quintfell
