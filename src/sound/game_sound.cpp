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
        stopChannel();
        if (single) {
            Logger::warning("[GameSound][play] Cycled sounds not allowed in single mode.");
            return;
        }
    }
    if (m_desc->delayStart > 0 && !m_delay) {
        m_delay.emplace().start(m_desc->delayStart);
        m_system.schedule(*this);
    } else if (!m_delay || ready()) {
        m_delay.reset();
        startSample(pan);
    }
}

void GameSound::startSample(double pan) {
    const auto& samples = m_desc->samples;
    if (samples.empty())
        return;
    const std::string& sampleName = samples[m_system.rnd(0, static_cast<int>(samples.size()))];
    if (!sampleName.empty())
        m_channel = m_system.sample(sampleName).play(m_system, *m_desc, m_tag, pan);
}

void GameSound::stop() {
    m_playScheduled = false;
    m_delay.reset();
    stopChannel();
}

void GameSound::softStop() {
    m_playScheduled = false;
    m_delay.reset();
    if (m_desc && m_desc->cycle)
        stopChannel();
}

void GameSound::stopChannel() {
    if (m_channel)
        m_channel->stop();
    m_channel = {};
}

bool GameSound::idle() const {
    return !(m_channel && m_channel->isPlaying()) && !m_delay && !m_playScheduled;
}

} // namespace quintfell
