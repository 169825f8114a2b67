#include "display/particles/particle_system.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "core/timers/fps.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

std::shared_ptr<ParticleSystem> ParticleSystem::byResId(std::string_view resId) {
    const Archive desc = ResPackManager::getHandlerOrEmpty(resId).asArchive();
    IResHandler& handler = ResPackManager::getHandlerOrEmpty(desc.getString("config"));
    handler.request();
    auto config = handler.res<ParticlesConfigDesc>();
    if (!config) {
        Logger::warning(concat("[ParticleSystem][byResId] wrong desc: ", resId));
        config = std::make_shared<const ParticlesConfigDesc>();
    }
    return std::make_shared<ParticleSystem>(std::move(config), desc.getString("texture"));
}

ParticleSystem::ParticleSystem(std::shared_ptr<const ParticlesConfigDesc> config, std::string_view textureResId)
    : m_config(std::move(config)),
      m_emitter(m_config),
      m_angle(toRadians(m_config->angle.middle)),
      m_frameLoader([this] { onFramesLoaded(); }) {
    m_source.move(m_config->source.x, m_config->source.y);
    m_frameLoader.load(textureResId);
}

void ParticleSystem::onFramesLoaded() {
    if (m_frameLoader.available())
        return m_emitter.setFrame(m_frameLoader.frame());
    Logger::warning("[ParticleSystem][onFramesLoaded] Wrong frames loaded");
    m_emitter.setFrame(Frame::empty());
}

void ParticleSystem::detachFromParent() {
    m_emitter.detachFromParent();
    stop(true);
}

void ParticleSystem::stop(bool clearParticles) {
    m_emitter.stop();
    if (clearParticles)
        m_emitter.clearParticles();
}

bool ParticleSystem::tick() {
    m_emitter.advance(1.0 / FPS, {m_source.x(), m_source.y()}, m_angle);
    return !m_emitter.emitting() && m_emitter.particles() == 0;
}

} // namespace quintfell
