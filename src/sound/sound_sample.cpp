#include "sound/sound_sample.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "platform/sound/sound_reader.h"
#include "resources/file_content.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

// A longer sound is decoded while it plays, or its first frame would be late.
static constexpr double LONGEST_DECODED_SECONDS = 0.6;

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

std::unique_ptr<PlayingSound> SoundSample::playChannelOrNull(double volume, double pan,
                                                             SoundOutput::Completed completed) {
    if ((!m_clip && !m_longFile) || m_playing >= m_maxChannels || m_relaxTimer.busy())
        return nullptr;
    const SoundOutput::Start start{.volume = volume, .pan = pan};
    auto sound = m_clip ? m_output.play(m_clip, start, std::move(completed))
                        : m_output.playBytes(m_longFile, start, std::move(completed));
    if (sound) {
        ++m_playing;
        m_relaxTimer.start(m_minRelaxTime);
    }
    return sound;
}

} // namespace quintfell
