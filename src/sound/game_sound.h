#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/ref.h"
#include "core/timers/timers.h"
#include "sound/channel.h"
#include "sound/sound_desc.h"

#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;
class SoundSystem;

// A request to play a sound alias. It waits for the alias's description and for a delayed start, and picks one of the
// samples at each start. A sound that repeats until it is stopped needs an owner that keeps its GameSound.
class GameSound : public Referable {
public:
    GameSound(SoundSystem& system, std::string_view aliasName, std::string tag);
    ~GameSound() override;

    // Plays the sound; an earlier playback is only stopped if it repeats. Single mode is for a sound that nobody is
    // going to stop: a repeating sound is refused, and one whose description hasn't loaded yet is dropped.
    void play(double pan = 0, bool single = false);

    // Stops the last playback and cancels one that is still to come.
    void stop();

    // Like stop(), but lets a sound that doesn't repeat play to its end.
    void softStop();

    // True when the time of a delayed start has come.
    bool ready() const { return m_delay && m_delay->finished(); }
    bool isDelayed() const { return m_delay.has_value(); }

    // True when the sound neither plays nor is going to.
    bool idle() const;

private:
    void onDescLoaded();
    void startSample(double pan);
    void stopChannel();

    SoundSystem& m_system;
    IResHandler& m_descHandler;
    std::string m_tag;
    std::optional<SoundDesc> m_desc;
    std::optional<FrameTimer> m_delay;
    bool m_playScheduled = false;
    Ref<Channel> m_channel; // the last playback
    Subscription m_descLoaded;
};

} // namespace quintfell
