#include "sound/track_music_manager.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "resources/client_path.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace quintfell {

void TrackMusicManager::fadeOutMusic() {
    if (++m_fadeRequestsCount == 1)
        m_fadeDirection = 1;
}

void TrackMusicManager::fadeInMusic() {
    if (m_fadeRequestsCount == 0) {
        Logger::error("[TrackMusicManager][fadeOutMusic] fade in without fade out");
        return;
    }
    if (--m_fadeRequestsCount == 0)
        m_fadeDirection = -1;
}

void TrackMusicManager::tick() {
    m_ended.clear();
    if (m_fadeDirection != 0) {
        const int next = m_fadeFrame + m_fadeDirection;
        if (next >= 0 && next <= FADE_TIME) {
            m_fadeFrame = next;
            applyVolume();
            return;
        }
        m_fadeDirection = 0;
        if (m_paused && m_current)
            m_current->pause();
    }
    if (m_newPlayList && !m_paused) {
        replacePlayList(*std::exchange(m_newPlayList, nullptr));
        fadeInMusic();
    }
}

void TrackMusicManager::applyVolume() {
    const double volume = 1 - (1 - FADE_COEF) * m_fadeFrame / FADE_TIME;
    for (const auto& track : m_tracks)
        track->setVolume(volume);
}

void TrackMusicManager::setMute(bool mute) {
    m_mute = mute;
    for (const auto& track : m_tracks)
        track->setMute(mute);
}

void TrackMusicManager::setPlayList(std::string_view playlistId) {
    IResHandler& playList = ResPackManager::getHandlerOrEmpty(playlistId);
    if (!m_playList) {
        replacePlayList(playList);
        return;
    }
    if (&playList == (m_newPlayList ? m_newPlayList : m_playList))
        return;
    if (!m_newPlayList)
        fadeOutMusic();
    m_newPlayList = &playList;
}

void TrackMusicManager::replacePlayList(IResHandler& playList) {
    m_playList = &playList;
    playList.acquire(m_playListLoaded, [this] { buildTracks(); });
}

void TrackMusicManager::buildTracks() {
    m_current = nullptr;
    std::move(m_tracks.begin(), m_tracks.end(), std::back_inserter(m_ended));
    m_tracks.clear();
    for (const auto& track : m_ended)
        track->stop();
    const Archive playList = m_playList->asArchive();
    for (const Value& name : playList.getArray("tracks"))
        if (auto track = makeTrack(name.toText()))
            m_tracks.push_back(std::move(track));
    applyVolume();
    playShuffleTrack();
}

std::unique_ptr<Track> TrackMusicManager::makeTrack(const std::string& name) {
    std::unique_ptr<Track> track;
    if (!name.starts_with(STREAM_ID))
        track = std::make_unique<TrackRes>(m_output, name);
    else if (isClientPath(name.substr(1)))
        track = std::make_unique<TrackStream>(m_output, ResPackManager::buildClientFileURL(name.substr(1)));
    else
        Logger::error(concat("[TrackMusicManager] No file of the client: ", name));
    if (track) {
        track->setMute(m_mute);
        track->setCompleteCallBack([this] { playShuffleTrack(); });
        track->setErrorCallBack([this, failed = track.get()] { onTrackFailed(failed); });
    }
    return track;
}

void TrackMusicManager::playShuffleTrack() {
    if (m_tracks.empty())
        return;
    const int count = static_cast<int>(m_tracks.size());
    int index = m_rnd.range32(0, count);
    if (m_tracks[index].get() == m_current)
        index = (index + 1) % count;
    startTrack(index);
}

void TrackMusicManager::startTrack(std::size_t index) {
    if (m_current)
        m_current->stop();
    m_current = m_tracks[index].get();
    if (!m_paused)
        m_current->play();
}

void TrackMusicManager::onTrackFailed(const Track* failed) {
    const auto track = std::find_if(m_tracks.begin(), m_tracks.end(), [&](const auto& t) { return t.get() == failed; });
    if (track == m_tracks.end())
        return;
    const bool wasCurrent = std::exchange(m_current, failed == m_current ? nullptr : m_current) == failed;
    m_ended.push_back(std::move(*track));
    m_tracks.erase(track);
    if (wasCurrent)
        playShuffleTrack();
}

void TrackMusicManager::pause() {
    if (std::exchange(m_paused, true))
        return;
    fadeOutMusic();
}

void TrackMusicManager::resume() {
    if (!std::exchange(m_paused, false))
        return;
    fadeInMusic();
    if (m_current)
        m_current->play();
}

} // namespace quintfell
