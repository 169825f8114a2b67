/*
 * Plays a sample, starts it again if it is cycled, and keeps the music lowered meanwhile if the
 * alias asks for it. The pointer m_playing is null when nothing plays, and m_holdsMusic records
 * whether this channel has lowered the music.
 */
#include "sound/channel.h"

#include "core/logger/logger.h"
#include "sound/sound_sample.h"
#include "sound/sound_system.h"

#include <utility>

namespace quintfell {

void Channel::play(double pan) {
    m_playing = m_sample.playChannelOrNull(volume(), pan, [this] { onCompleted(); });
    if (m_playing)
        holdMusic(!m_system.soundMute());
    else if (m_desc.cycle)
        Logger::error("[Chanel][playInternal] Cycled sound not started.");
}

void Channel::onCompleted() {
    m_playing = nullptr;
    // The restart comes before the check below, so the music doesn't rise between two rounds. If
    // the restart fails, the music is released.
    if (m_desc.cycle)
        play();
    if (!m_playing)
        holdMusic(false);
}

void Channel::stop() {
    // A second stop(), such as the destructor's, finds null and does nothing.
    if (std::exchange(m_playing, nullptr))
        holdMusic(false);
}

double Channel::volume() const {
    // Muting only sets the volume to 0. The playback runs on and can be heard again after
    // unmuting.
    return m_system.soundMute() ? 0 : m_desc.volume * m_system.getVolumeByTag(m_tag);
}

void Channel::volumeTick() {
    if (m_playing)
        m_playing->setVolume(volume());
}

void Channel::onMuteChanged() {
    if (!m_playing)
        return;
    // A muted sound has no reason to keep the music down.
    holdMusic(!m_system.soundMute());
    volumeTick();
}

void Channel::holdMusic(bool hold) {
    hold = hold && m_desc.fadeMusic;
    // Only a change goes on to the system, so each fade-in follows one fade-out of this channel.
    if (std::exchange(m_holdsMusic, hold) == hold)
        return;
    if (hold && m_desc.cycle)
        Logger::warning("[Channel][play] Cycled sound with fade music mark.");
    if (hold)
        m_system.fadeOutMusic();
    else
        m_system.fadeInMusic();
}

} // namespace quintfell
