#include "sound/sound_sample.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "platform/sound/sound_reader.h"
#include "resources/file_content.h"
#include "resources/res_pack_manager.h"

#include <algorithm>

namespace quintfell {

// A longer sound is decoded while it plays, because decoding it before the start would delay the frame.
static constexpr double LONGEST_DECODED_SECONDS = 0.6;
static constexpr std::chrono::milliseconds DECODED_AHEAD(500); // of a longer sound

SoundSample::SoundSample(SoundOutput& output, std::string_view sampleName)
    : m_output(output), m_soundHandler(ResPackManager::getHandler(sampleName)) {
    m_soundHandler.acquire(m_loaded, [this] { onLoaded(); });
}

void SoundSample::onLoaded() {
    if (!m_soundHandler.available())
        return;
    m_clip = nullptr;
    m_longFile = nullptr;
    if (const auto file = m_soundHandler.res<SoundFile>()) {
        try {
            if (SoundReader(file->bytes()).seconds() > LONGEST_DECODED_SECONDS)
                m_longFile = {file, &file->bytes()};
            else
                m_clip = m_output.decode(file->bytes());
        } catch (const DataError& error) {
            Logger::error(concat("[SoundSample][", m_soundHandler.debug_referenceName(), "] ", error.what()));
        }
    }
    const Archive desc = m_soundHandler.asArchive();
    m_maxChannels = desc.getInteger("maxChannels", m_maxChannels);
    m_minRelaxTime = desc.getInteger("minRelaxTime", m_minRelaxTime);
}

Channel& SoundSample::play(SoundSystem& system, const SoundDesc& desc, const std::string& tag, double pan) {
    m_soundHandler.request(); // its pack may have failed before
    std::erase_if(m_channels, [](const auto& channel) { return !channel->isPlaying(); });
    Channel& channel = *m_channels.emplace_back(std::make_unique<Channel>(system, *this, desc, tag));
    channel.play(pan);
    return channel;
}

int SoundSample::playing() const {
    return static_cast<int>(
        std::ranges::count_if(m_channels, [](const auto& channel) { return channel->isPlaying(); }));
}

std::unique_ptr<PlayingSound> SoundSample::playChannelOrNull(double volume, double pan,
                                                             SoundOutput::Completed completed) {
    if ((!m_clip && !m_longFile) || playing() >= m_maxChannels || m_relaxTimer.busy())
        return nullptr;
    const SoundOutput::Start start{.volume = volume, .pan = pan};
    auto sound = m_clip ? m_output.play(m_clip, start, std::move(completed))
                        : m_output.playBytes(m_longFile, DECODED_AHEAD, start, std::move(completed));
    if (sound)
        m_relaxTimer.start(m_minRelaxTime);
    return sound;
}

void SoundSample::volumeTick() {
    for (const auto& channel : m_channels)
        channel->volumeTick();
}

void SoundSample::onMuteChanged() {
    for (const auto& channel : m_channels)
        channel->onMuteChanged();
}

} // namespace quintfell
