#pragma once

#include "core/events/subscription.h"
#include "core/timers/timers.h"
#include "platform/sound/sound_output.h"

#include <memory>
#include <string_view>

namespace quintfell {

class IResHandler;

// One recorded sound, shared by all that play it. It lets only a few play at once, and none so soon after another that
// the two would run into each other.
class SoundSample {
public:
    SoundSample(SoundOutput& output, std::string_view sampleName);

    // Answers none when the sound is not loaded or may not start now. Whoever gets a playing sound says when it is
    // over.
    std::unique_ptr<PlayingSound> playChannelOrNull(double volume, double pan, SoundOutput::Completed completed);
    void onChannelStopped() { --m_playing; }

private:
    void onLoaded();

    SoundOutput& m_output;
    IResHandler& m_soundHandler;
    std::shared_ptr<const SoundClip> m_clip;
    std::shared_ptr<const Value::Bytes> m_longFile; // in place of a clip
    int m_maxChannels = 3;
    int m_minRelaxTime = 100; // milliseconds
    int m_playing = 0;
    RealTimer m_relaxTimer;
    Subscription m_loaded;
};

} // namespace quintfell
