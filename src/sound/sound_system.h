#pragma once

#include "core/events/signal.h"
#include "core/math/geometry.h"
#include "core/random/random.h"
#include "sound/game_sound.h"
#include "sound/sound_sample.h"
#include "sound/track_music_manager.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class LocalStorage;

// The one sound service. It plays named sounds, each under a tag with a volume of its own and at a place on the screen,
// keeps the player's two mute switches, and has the music of home and raids.
class SoundSystem {
public:
    static constexpr std::string_view SOUND_NONE = "none";
    static constexpr std::string_view TAG_HOME = "home";
    static constexpr std::string_view TAG_RAID = "raid";
    static constexpr std::string_view TAG_OTHER = "other";

    // The application makes the one instance; both references must outlive it.
    SoundSystem(SoundOutput& output, LocalStorage& playerInfo, std::uint32_t seed);
    SoundSystem(const SoundSystem&) = delete;
    SoundSystem& operator=(const SoundSystem&) = delete;
    ~SoundSystem();

    static SoundSystem* instance();

    // Plays an alias. Without a tag it is "other"; without a place on the screen the sound is centred. What is
    // answered is only good for safeStop().
    static Ref<GameSound> play(std::string_view name, std::string_view tag = {}, std::optional<Point> screenPos = {});
    static void safeStop(const Ref<GameSound>& sound);

    // Once a frame, after the clocks.
    void tick();
    void onResize(double width) { m_screenWidth = width; }

    // The player's choices, kept in the local store.
    bool soundMute() const { return m_mute; }
    bool musicMute() const { return m_muteMusic; }
    void setSoundMute(bool mute);
    void setMusicMute(bool mute);
    void switchSoundMute() { setSoundMute(!m_mute); }
    void switchMusicMute() { setMusicMute(!m_muteMusic); }
    IObservable& changeSignal() { return m_changeSignal; }

    // Silences everything while the application is inactive; the choices stay.
    void activate(bool active);

    // Each call of the first needs one of the second: the music comes back with the last.
    void fadeOutMusic();
    void fadeInMusic();
    TrackMusicManager& musicManager(std::string_view tag = {});

    // Ends all sounds and all music, and forgets what was loaded.
    void disposeSounds();

    // For the sounds themselves.
    double getVolumeByTag(std::string_view tag) const;
    SoundSample& sample(const std::string& name);
    int rnd(int min, int max) { return m_rnd.range32(min, max); }

private:
    void makeMusicManagers();
    void applySoundMute(bool mute);
    void applyMusicMute(bool mute);

    SoundOutput& m_output;
    LocalStorage& m_playerInfo;
    LCRandom m_rnd;
    bool m_mute;
    bool m_muteMusic;
    double m_screenWidth = 1000;
    int m_fadeFrame = 0; // the three tags rise from silence at the start
    std::map<std::string, std::unique_ptr<TrackMusicManager>, std::less<>> m_tagMusicManagers;
    std::map<std::string, SoundSample> m_samples;
    std::vector<std::unique_ptr<GameSound>> m_sounds; // all that play or wait
    Signal m_changeSignal;
};

} // namespace quintfell
