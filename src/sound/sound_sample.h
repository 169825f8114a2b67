#pragma once

#include "core/events/subscription.h"
#include "core/timers/timers.h"
#include "platform/sound/sound_output.h"
#include "sound/channel.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class IResHandler;

// One recorded sound, with all that play it. It lets only a few play at once, and none so soon after another that the
// two would run into each other.
class SoundSample {
public:
    SoundSample(SoundOutput& output, std::string_view sampleName);
    SoundSample(const SoundSample&) = delete;
    SoundSample& operator=(const SoundSample&) = delete;

    // A channel of its own for each start, whether or not it may play now.
    Channel& play(SoundSystem& system, const SoundDesc& desc, const std::string& tag, double pan);

    // For the channels. Answers none when the sound is not loaded or may not start now.
    std::unique_ptr<PlayingSound> playChannelOrNull(double volume, double pan, SoundOutput::Completed completed);

    void volumeTick();
    void onMuteChanged();

private:
    void onLoaded();
    int playing() const;

    SoundOutput& m_output;
    IResHandler& m_soundHandler;
    std::shared_ptr<const SoundClip> m_clip;
    std::shared_ptr<const Value::Bytes> m_longFile; // in place of a clip
    int m_maxChannels = 3;
    int m_minRelaxTime = 100; // milliseconds
    RealTimer m_relaxTimer;
    std::vector<std::unique_ptr<Channel>> m_channels; // those that are over go at the next start
    Subscription m_loaded;
};

} // namespace quintfell
