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

// The sound service. It plays sounds by their alias, keeps the player's mute switches for sounds and music, and plays
// the music of the home and of raids. Each sound has a tag, and each tag has its own volume.
class SoundSystem {
public:
    static constexpr std::string_view SOUND_NONE = "none";
    static constexpr std::string_view TAG_HOME = "home";
    static constexpr std::string_view TAG_RAID = "raid";
    static constexpr std::string_view TAG_OTHER = "other";

    // The application makes the only instance. The arguments must outlive it.
    SoundSystem(SoundOutput& output, LocalStorage& playerInfo, std::uint32_t seed);
    SoundSystem(const SoundSystem&) = delete;
    SoundSystem& operator=(const SoundSystem&) = delete;
    ~SoundSystem();

    static SoundSystem* instance();

    // Plays a sound alias. A sound that hasn't loaded yet isn't heard, but begins to load. An empty tag means the
    // default tag. The place on the screen decides how far left or right the sound is heard. Without a place it is
    // centred, and so is every sound with a delayed start. Pass the result to safeStop() to end the sound early.
    static Ref<GameSound> play(std::string_view name, std::string_view tag = {}, std::optional<Point> screenPos = {});
    static Ref<GameSound> playHome(std::string_view name, std::optional<Point> screenPos = {}) {
        return play(name, TAG_HOME, screenPos);
    }
    static Ref<GameSound> playRaid(std::string_view name, std::optional<Point> screenPos = {}) {
        return play(name, TAG_RAID, screenPos);
    }
    static void safeStop(const Ref<GameSound>& sound);

    // Call this once a frame, after the timers have advanced.
    void tick();
    void onResize(double width) { m_screenWidth = width; }

    // The player's choices, which are kept in the local store. While the application is inactive, soundMute() and
    // musicMute() return true.
    bool soundMute() const { return m_mute; }
    bool musicMute() const { return m_muteMusic; }
    void setSoundMute(bool mute);
    void setMusicMute(bool mute);
    void switchSoundMute() { setSoundMute(!m_mute); }
    void switchMusicMute() { setMusicMute(!m_muteMusic); }
    IObservable& changeSignal() { return m_changeSignal; }

    // Mutes sounds and music while the application is inactive, without changing the player's choices.
    void activate(bool active);

    // Fade all sounds with the tag in or out. A tag other than the three above has full volume until its first fade,
    // which begins in silence.
    void fadeInByTag(std::string_view tag);
    void fadeOutByTag(std::string_view tag);
    void changeDefaultTag(std::string_view tag) { m_defaultTag = tag; }

    // Lower the music and let it return. The calls are counted: the music returns with the last fadeInMusic().
    void fadeOutMusic();
    void fadeInMusic();
    TrackMusicManager& musicManager(std::string_view tag = {});

    // Stops all sounds and music and releases their samples.
    void disposeSounds();

    // These are for GameSound and Channel.
    double getVolumeByTag(std::string_view tag) const;
    SoundSample& sample(const std::string& name);
    int rnd(int min, int max) { return m_rnd.range32(min, max); }
    void schedule(GameSound& sound) { m_scheduler.emplace_back(sound); }

private:
    // A volume that fades between silence and full volume within 24 frames.
    class FadeVolumeController {
    public:
        // Returns true if the volume changed.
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
    std::vector<std::unique_ptr<GameSound>> m_sounds; // made by play(), kept until they are idle
    std::vector<Ref<GameSound>> m_scheduler;          // sounds with a delayed start, whoever owns them
    Signal m_changeSignal;
};

} // namespace quintfell
