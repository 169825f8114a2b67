/*
 * Passes the sound and its tag to the sound system and reports the end in the same call, so the
 * script goes on while the sound plays.
 */
#include "sound/cmd_play_sound.h"

#include "core/text/concat.h"
#include "sound/sound_system.h"

namespace quintfell {

void CmdPlaySound::start(Finish finish) {
    SoundSystem::play(m_soundId, m_tag);
    finish();
}

std::string CmdPlaySound::toString(const std::string&) const {
    return reportInstance("CmdPlaySound", m_soundId, m_tag);
}

} // namespace quintfell
