#include "sound/sound_system.h"

#include "core/logger/logger.h"
#include "core/reports/error_handler.h"
#include "platform/store/local_storage.h"

#include <algorithm>
#include <utility>

namespace quintfell {

static constexpr std::string_view MUTE_SOUND = "MUTE_SOUND";
static constexpr std::string_view MUTE_MUSIC = "MUTE_MUSIC";

static SoundSystem* theInstance = nullptr;

SoundSystem::SoundSystem(SoundOutput& output, LocalStorage& playerInfo, std::uint32_t seed)
    : m_output(output),
      m_playerInfo(playerInfo),
      m_rnd(seed),
      m_mute(playerInfo.getBoolean(MUTE_SOUND, false)),
      m_muteMusic(playerInfo.getBoolean(MUTE_MUSIC, false)) {
    makeMusicManagers();
    for (const std::string_view tag : {TAG_HOME, TAG_RAID, TAG_OTHER})
        m_tagVolumes.try_emplace(std::string(tag));
    if (theInstance)
        ErrorHandler::fatalError("[SoundSystem] multiply instance");
    else
        theInstance = this;
}

SoundSystem::~SoundSystem() {
    m_sounds.clear();
    if (theInstance == this)
        theInstance = nullptr;
}

SoundSystem* SoundSystem::instance() {
    return theInstance;
}

void SoundSystem::makeMusicManagers() {
    m_tagMusicManagers.clear();
    for (const std::string_view tag : {TAG_HOME, TAG_RAID})
        m_tagMusicManagers.emplace(tag, std::make_unique<TrackMusicManager>(m_output, m_rnd.random(), m_muteMusic));
}

Ref<GameSound> SoundSystem::play(std::string_view name, std::string_view tag, std::optional<Point> screenPos) {
    if (!theInstance || name.empty() || name == SOUND_NONE)
        return {};
    SoundSystem& system = *theInstance;
    const double pan = screenPos ? std::clamp((screenPos->x / system.m_screenWidth - 0.5) / 1.5, -0.9, 0.9) : 0;
    auto sound = std::make_unique<GameSound>(system, name, std::string(tag.empty() ? system.m_defaultTag : tag));
    sound->play(pan, true);
    Ref<GameSound> answer(*sound);
    if (!sound->idle())
        system.m_sounds.push_back(std::move(sound));
    return answer;
}

void SoundSystem::safeStop(const Ref<GameSound>& sound) {
    if (sound)
        sound->stop();
}

void SoundSystem::tick() {
    m_output.tick();
    playDelayedSounds();
    std::erase_if(m_sounds, [](const auto& sound) { return sound->idle(); });
    for (const auto& [tag, manager] : m_tagMusicManagers)
        manager->tick();
    fadeTags();
}

// Starting a sound may load a pack, which may add further sounds to the list. So the loop uses an index.
void SoundSystem::playDelayedSounds() {
    for (std::size_t i = 0; i < m_scheduler.size(); ++i)
        if (const Ref<GameSound> sound = m_scheduler[i]; sound && sound->ready())
            sound->play();
    std::erase_if(m_scheduler, [](const Ref<GameSound>& sound) { return !sound || !sound->isDelayed(); });
}

void SoundSystem::fadeTags() {
    bool moved = false;
    for (auto& [tag, volume] : m_tagVolumes)
        moved |= volume.tick();
    if (moved)
        for (auto& [name, sample] : m_samples)
            sample.volumeTick();
}

void SoundSystem::setSoundMute(bool mute) {
    if (mute == m_mute)
        return;
    m_playerInfo.set(MUTE_SOUND, mute);
    applySoundMute(mute);
}

void SoundSystem::setMusicMute(bool mute) {
    if (mute == m_muteMusic)
        return;
    m_playerInfo.set(MUTE_MUSIC, mute);
    applyMusicMute(mute);
}

void SoundSystem::activate(bool active) {
    applySoundMute(!active || m_playerInfo.getBoolean(MUTE_SOUND, false));
    applyMusicMute(!active || m_playerInfo.getBoolean(MUTE_MUSIC, false));
}

void SoundSystem::applySoundMute(bool mute) {
    m_mute = mute;
    for (auto& [name, sample] : m_samples)
        sample.onMuteChanged();
    m_changeSignal.dispatch();
}

void SoundSystem::applyMusicMute(bool mute) {
    m_muteMusic = mute;
    for (const auto& [tag, manager] : m_tagMusicManagers)
        manager->setMute(mute);
    m_changeSignal.dispatch();
}

void SoundSystem::fadeInByTag(std::string_view tag) {
    m_tagVolumes.try_emplace(std::string(tag)).first->second.fadeIn();
}

void SoundSystem::fadeOutByTag(std::string_view tag) {
    m_tagVolumes.try_emplace(std::string(tag)).first->second.fadeOut();
}

double SoundSystem::getVolumeByTag(std::string_view tag) const {
    const auto volume = m_tagVolumes.find(tag);
    return volume == m_tagVolumes.end() ? 1 : volume->second.volume();
}

bool SoundSystem::FadeVolumeController::tick() {
    if (m_dir == 0)
        return false;
    m_frame += m_dir;
    if (m_frame == 0 || m_frame == FADE_FRAMES_COUNT)
        m_dir = 0;
    return true;
}

void SoundSystem::fadeOutMusic() {
    for (const auto& [tag, manager] : m_tagMusicManagers)
        manager->fadeOutMusic();
}

void SoundSystem::fadeInMusic() {
    for (const auto& [tag, manager] : m_tagMusicManagers)
        manager->fadeInMusic();
}

TrackMusicManager& SoundSystem::musicManager(std::string_view tag) {
    if (const auto manager = m_tagMusicManagers.find(tag); manager != m_tagMusicManagers.end())
        return *manager->second;
    if (!tag.empty())
        Logger::error("[SoundSystem][musicManager] couldn't find TrackMusicManager by tag!");
    return *m_tagMusicManagers.find(TAG_HOME)->second;
}

SoundSample& SoundSystem::sample(const std::string& name) {
    return m_samples.try_emplace(name, m_output, name).first->second;
}

void SoundSystem::disposeSounds() {
    for (const Ref<GameSound>& sound : std::exchange(m_scheduler, {}))
        if (sound)
            sound->stop();
    m_sounds.clear();
    m_samples.clear();
    m_defaultTag = TAG_OTHER;
    makeMusicManagers();
}

} // namespace quintfell
