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
// samples each time that it is played. Whoever wants a sound that plays in a circle makes one and keeps it to stop it.
class GameSound : public Referable {
public:
    GameSound(SoundSystem& system, std::string_view aliasName, std::string tag);
    ~GameSound() override;

    // In single mode a sound that is not loaded yet is dropped, and one that plays in a circle is refused: nobody keeps
    // the sound to stop it. What was played before goes on to its end, unless it plays in a circle.
    void play(double pan = 0, bool single = false);

    // Ends what was played last, or was to be played.
    void stop();

    // Ends only what would never end by itself.
    void softStop();

    // A delayed start is due.
    bool ready() const { return m_delay && m_delay->finished(); }
    bool isDelayed() const { return m_delay.has_value(); }

    // Neither plays nor waits for anything.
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
    Ref<Channel> m_channel; // of the last start
    Subscription m_descLoaded;
};

} // namespace quintfell
