#include "sound/game_sound.h"

#include "core/logger/logger.h"
#include "resources/res_pack_manager.h"
#include "sound/sound_system.h"

#include <utility>

namespace quintfell {

GameSound::GameSound(SoundSystem& system, std::string_view aliasName, std::string tag)
    : m_system(system), m_descHandler(ResPackManager::getHandler(aliasName)), m_tag(std::move(tag)) {
    if (m_descHandler.valid())
        m_descHandler.acquire(m_descLoaded, [this] { onDescLoaded(); });
}

GameSound::~GameSound() {
    stop();
}

void GameSound::onDescLoaded() {
    m_descLoaded.end();
    if (!m_descHandler.available())
        return;
    m_desc = SoundDesc::create(m_descHandler.asArchive());
    if (m_playScheduled)
        play();
}

void GameSound::play(double pan, bool single) {
    m_playScheduled = !m_desc && !single;
    if (!m_desc)
        return;
    if (m_desc->cycle) {
        stop();
        if (single) {
            Logger::warning("[GameSound][play] Cycled sounds not allowed in single mode.");
            return;
        }
    }
    if (m_desc->delayStart == 0) {
        startSample(pan);
    } else if (!m_delay) {
        m_delay.emplace().start(m_desc->delayStart);
    }
}

void GameSound::tick() {
    if (!m_delay || !m_delay->finished())
        return;
    m_delay.reset();
    startSample(0);
}

void GameSound::startSample(double pan) {
    forgetChannel();
    const auto& samples = m_desc->samples;
    if (samples.empty())
        return;
    const std::string& sampleName = samples[m_system.rnd(0, static_cast<int>(samples.size()))];
    if (sampleName.empty())
        return;
    m_sample = &m_system.sample(sampleName);
    m_channel = m_sample->playChannelOrNull(volume(), pan, [this] { onCompleted(); });
    if (m_channel)
        holdMusic(!m_system.soundMute());
    else if (m_desc->cycle)
        Logger::error("[Chanel][playInternal] Cycled sound not started.");
}

void GameSound::onCompleted() {
    if (m_desc->cycle)
        startSample(0);
    else
        forgetChannel();
}

void GameSound::forgetChannel() {
    if (!std::exchange(m_channel, nullptr))
        return;
    m_sample->onChannelStopped();
    holdMusic(false);
}

void GameSound::stop() {
    m_playScheduled = false;
    m_delay.reset();
    forgetChannel();
}

double GameSound::volume() const {
    return m_system.soundMute() ? 0 : m_desc->volume * m_system.getVolumeByTag(m_tag);
}

void GameSound::volumeTick() {
    if (m_channel)
        m_channel->setVolume(volume());
}

void GameSound::onMuteChanged() {
    if (!m_channel)
        return;
    holdMusic(!m_system.soundMute());
    volumeTick();
}

void GameSound::holdMusic(bool hold) {
    hold = hold && m_desc->fadeMusic;
    if (std::exchange(m_holdsMusic, hold) == hold)
        return;
    if (hold && m_desc->cycle)
        Logger::warning("[Channel][play] Cycled sound with fade music mark.");
    if (hold)
        m_system.fadeOutMusic();
    else
        m_system.fadeInMusic();
}

bool GameSound::idle() const {
    return !m_channel && !m_delay && !m_playScheduled;
}

} // namespace quintfell
