#pragma once

#include "core/lifetime/ref.h"
#include "core/timers/timers.h"
#include "sound/sound_desc.h"
#include "sound/sound_sample.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;
class SoundSystem;

// One request to play a sound alias. It waits for the alias's description and for a delayed start, picks one of the
// samples and follows it to its end. The sound system owns it and drops it when nothing of it is left.
class GameSound : public Referable {
public:
    GameSound(SoundSystem& system, std::string_view aliasName, std::string tag);
    ~GameSound() override;

    // In single mode a sound that is not loaded yet is dropped, and one that plays in a circle is refused: nobody keeps
    // the sound to stop it.
    void play(double pan = 0, bool single = false);
    void stop();

    // Once a frame: a delayed start may have come.
    void tick();

    // The volume of its tag, or a mute switch, has changed.
    void volumeTick();
    void onMuteChanged();

    // Neither plays nor waits for anything.
    bool idle() const;

private:
    void onDescLoaded();
    void startSample(double pan);
    void onCompleted();
    void forgetChannel();
    double volume() const;

    // While it plays and can be heard, such a sound holds the music down.
    void holdMusic(bool hold);

    SoundSystem& m_system;
    IResHandler& m_descHandler;
    std::string m_tag;
    std::optional<SoundDesc> m_desc;
    std::optional<FrameTimer> m_delay;
    bool m_playScheduled = false;
    bool m_holdsMusic = false;
    SoundSample* m_sample = nullptr; // the system's, which ends after its sounds
    std::unique_ptr<PlayingSound> m_channel;
    Subscription m_descLoaded;
};

} // namespace quintfell
