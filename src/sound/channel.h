#pragma once

#include "core/lifetime/ref.h"
#include "platform/sound/sound_output.h"
#include "sound/sound_desc.h"

#include <memory>
#include <string>

namespace quintfell {

class SoundSample;
class SoundSystem;

// One playback of a sample, for a sound alias and at the volume of its tag. The sample owns the channel, so the sound
// plays to its end even if its GameSound starts another playback.
class Channel : public Referable {
public:
    Channel(SoundSystem& system, SoundSample& sample, SoundDesc desc, std::string tag)
        : m_system(system), m_sample(sample), m_desc(std::move(desc)), m_tag(std::move(tag)) {}
    ~Channel() override { stop(); }

    void play(double pan = 0);
    void stop();
    bool isPlaying() const { return m_playing != nullptr; }

    // Called when the volume of the tag has changed.
    void volumeTick();

    void onMuteChanged();

private:
    void onCompleted();
    double volume() const;

    // Lowers the music or lets it return, if the alias asks for that.
    void holdMusic(bool hold);

    SoundSystem& m_system;
    SoundSample& m_sample;
    SoundDesc m_desc;
    std::string m_tag;
    bool m_holdsMusic = false;
    std::unique_ptr<PlayingSound> m_playing;
};

} // namespace quintfell
