#pragma once

#include "core/events/subscription.h"
#include "core/random/random.h"
#include "sound/track.h"

#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

class IResHandler;

// Plays the tracks of a playlist in random order, one at a time. Sounds can lower the music while they play. A pause or
// another playlist takes effect when the music has faded out. But if a sound has lowered the music already, a pause
// doesn't stop it, and it plays on at the lowered volume.
class TrackMusicManager {
public:
    TrackMusicManager(SoundOutput& output, std::uint32_t seed, bool mute)
        : m_output(output), m_rnd(seed), m_mute(mute) {}

    void setPlayList(std::string_view playlistId);
    void tick();
    void playShuffleTrack();
    void pause();
    void resume();

    bool mute() const { return m_mute; }
    void setMute(bool mute);
    void switchMute() { setMute(!m_mute); }

    // Lower the music and let it return. The calls are counted: the music returns with the last fadeInMusic().
    void fadeOutMusic();
    void fadeInMusic();

private:
    static constexpr int FADE_TIME = 20;      // frames
    static constexpr double FADE_COEF = 0.05; // the volume of lowered music
    static constexpr char STREAM_ID = '*';    // the first letter of a track that is a file, not a resource

    void replacePlayList(IResHandler& playList);
    void buildTracks();
    std::unique_ptr<Track> makeTrack(const std::string& name);
    void startTrack(std::size_t index);
    void onTrackFailed(const Track* track);
    void applyVolume();

    SoundOutput& m_output;
    LCRandom m_rnd;
    std::vector<std::unique_ptr<Track>> m_tracks;
    Track* m_current = nullptr; // one of m_tracks
    bool m_paused = false;
    bool m_mute;
    int m_fadeRequestsCount = 0;
    int m_fadeFrame = 0; // from 0, full volume, to FADE_TIME, lowered
    int m_fadeDirection = 0;
    IResHandler* m_playList = nullptr;
    IResHandler* m_newPlayList = nullptr;
    std::vector<std::unique_ptr<Track>> m_ended; // may still be on the call stack, so they are freed at the next tick
    Subscription m_playListLoaded;
};

} // namespace quintfell
