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

// One recorded sound and its playbacks. It limits how many playbacks run at once, and how soon one follows another.
class SoundSample {
public:
    SoundSample(SoundOutput& output, std::string_view sampleName);
    SoundSample(const SoundSample&) = delete;
    SoundSample& operator=(const SoundSample&) = delete;

    // Returns a new channel, also when the limits don't let it play.
    Channel& play(SoundSystem& system, const SoundDesc& desc, const std::string& tag, double pan);

    // Called by the channels. Returns null when the sound can't play now.
    std::unique_ptr<PlayingSound> playChannelOrNull(double volume, double pan, SoundOutput::Completed completed);

    void volumeTick();
    void onMuteChanged();

private:
    void onLoaded();
    int playing() const;

    SoundOutput& m_output;
    IResHandler& m_soundHandler;
    std::shared_ptr<const SoundClip> m_clip;
    std::shared_ptr<const Value::Bytes> m_longFile; // set for a long sound, which has no clip
    int m_maxChannels = 3;
    int m_minRelaxTime = 100; // milliseconds
    RealTimer m_relaxTimer;
    std::vector<std::unique_ptr<Channel>> m_channels; // finished channels are removed at the next start
    Subscription m_loaded;
};

} // namespace quintfell
