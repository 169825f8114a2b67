#include "sound/sound_system.h"

#include "core/logger/logger.h"
#include "core/reports/error_handler.h"
#include "platform/store/local_storage.h"

#include <algorithm>

namespace quintfell {

static constexpr std::string_view MUTE_SOUND = "MUTE_SOUND";
static constexpr std::string_view MUTE_MUSIC = "MUTE_MUSIC";
static constexpr int FADE_FRAMES_COUNT = 24;

static SoundSystem* theInstance = nullptr;

SoundSystem::SoundSystem(SoundOutput& output, LocalStorage& playerInfo, std::uint32_t seed)
    : m_output(output),
      m_playerInfo(playerInfo),
      m_rnd(seed),
      m_mute(playerInfo.getBoolean(MUTE_SOUND, false)),
      m_muteMusic(playerInfo.getBoolean(MUTE_MUSIC, false)) {
    makeMusicManagers();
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
    auto sound = std::make_unique<GameSound>(system, name, std::string(tag.empty() ? TAG_OTHER : tag));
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
    for (std::size_t i = 0; i < m_sounds.size(); ++i) // a sound that starts may load a pack, and bring others with it
        m_sounds[i]->tick();
    std::erase_if(m_sounds, [](const auto& sound) { return sound->idle(); });

    for (const auto& [tag, manager] : m_tagMusicManagers)
        manager->tick();

    if (m_fadeFrame == FADE_FRAMES_COUNT)
        return;
    ++m_fadeFrame;
    for (const auto& sound : m_sounds)
        sound->volumeTick();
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
    for (const auto& sound : m_sounds)
        sound->onMuteChanged();
    m_changeSignal.dispatch();
}

void SoundSystem::applyMusicMute(bool mute) {
    m_muteMusic = mute;
    for (const auto& [tag, manager] : m_tagMusicManagers)
        manager->setMute(mute);
    m_changeSignal.dispatch();
}

double SoundSystem::getVolumeByTag(std::string_view tag) const {
    const bool rises = tag == TAG_HOME || tag == TAG_RAID || tag == TAG_OTHER;
    return rises ? static_cast<double>(m_fadeFrame) / FADE_FRAMES_COUNT : 1;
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
    m_sounds.clear();
    m_samples.clear();
    makeMusicManagers();
}

} // namespace quintfell
