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

    // Plays an alias. Without a tag the default one counts; without a place on the screen the sound is centred. What is
    // answered is only good for safeStop().
    static Ref<GameSound> play(std::string_view name, std::string_view tag = {}, std::optional<Point> screenPos = {});
    static Ref<GameSound> playHome(std::string_view name, std::optional<Point> screenPos = {}) {
        return play(name, TAG_HOME, screenPos);
    }
    static Ref<GameSound> playRaid(std::string_view name, std::optional<Point> screenPos = {}) {
        return play(name, TAG_RAID, screenPos);
    }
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

    // The volume of all sounds with a tag glides to silence or back. Other tags than the three above have the full
    // volume until then, and begin in silence.
    void fadeInByTag(std::string_view tag);
    void fadeOutByTag(std::string_view tag);
    void changeDefaultTag(std::string_view tag) { m_defaultTag = tag; }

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
    void schedule(GameSound& sound) { m_scheduler.emplace_back(sound); }

private:
    // A volume that glides between silence and full in 24 frames.
    class FadeVolumeController {
    public:
        // True when the volume moved.
        bool tick();
        double volume() const { return static_cast<double>(m_frame) / FADE_FRAMES_COUNT; }
        void fadeIn() { m_dir = m_frame < FADE_FRAMES_COUNT ? 1 : 0; }
        void fadeOut() { m_dir = m_frame > 0 ? -1 : 0; }

    private:
        static constexpr int FADE_FRAMES_COUNT = 24;

        int m_frame = 0;
        int m_dir = 1;
    };

    void playDelayedSounds();
    void fadeTags();
    void makeMusicManagers();
    void applySoundMute(bool mute);
    void applyMusicMute(bool mute);

    SoundOutput& m_output;
    LocalStorage& m_playerInfo;
    LCRandom m_rnd;
    bool m_mute;
    bool m_muteMusic;
    double m_screenWidth = 1000;
    std::string m_defaultTag{TAG_OTHER};
    std::map<std::string, FadeVolumeController, std::less<>> m_tagVolumes;
    std::map<std::string, std::unique_ptr<TrackMusicManager>, std::less<>> m_tagMusicManagers;
    std::map<std::string, SoundSample> m_samples;
    std::vector<std::unique_ptr<GameSound>> m_sounds; // those that play() has made, while anything is left of them
    std::vector<Ref<GameSound>> m_scheduler;          // of any owner, with a delayed start
    Signal m_changeSignal;
};

} // namespace quintfell
