#pragma once

#include "core/lifetime/ref.h"
#include "platform/sound/sound_output.h"
#include "sound/sound_desc.h"

#include <memory>
#include <string>

namespace quintfell {

class SoundSample;
class SoundSystem;

// A sample that plays for one sound alias, at the volume of its tag. Its sample owns it, so it goes on to its end
// whatever becomes of the request that started it.
class Channel : public Referable {
public:
    Channel(SoundSystem& system, SoundSample& sample, SoundDesc desc, std::string tag)
        : m_system(system), m_sample(sample), m_desc(std::move(desc)), m_tag(std::move(tag)) {}
    ~Channel() override { stop(); }

    void play(double pan = 0);
    void stop();
    bool isPlaying() const { return m_playing != nullptr; }

    // The volume of its tag, or a mute switch, has changed.
    void volumeTick();
    void onMuteChanged();

private:
    void onCompleted();
    double volume() const;

    // While it plays and can be heard, such a sound holds the music down.
    void holdMusic(bool hold);

    SoundSystem& m_system;
    SoundSample& m_sample;
    SoundDesc m_desc;
    std::string m_tag;
    bool m_holdsMusic = false;
    std::unique_ptr<PlayingSound> m_playing;
};

} // namespace quintfell
