#pragma once

#include "core/scripts/juggler.h"
#include "display/frames/frame_loader.h"
#include "display/particles/particle_emitter.h"

#include <limits>
#include <memory>
#include <string_view>

namespace quintfell {

// A particle effect. A juggler ticks it and releases it when the emission has ended and the last particle has gone.
class ParticleSystem : public IAnimable {
public:
    // Makes the effect of a resource that names its "config" and "texture". If the config is invalid or hasn't loaded
    // yet, the effect emits nothing.
    static std::shared_ptr<ParticleSystem> byResId(std::string_view resId);

    ParticleSystem(std::shared_ptr<const ParticlesConfigDesc> config, std::string_view textureResId);

    void attachTo(DisplayNode& container) { m_emitter.attachTo(container); }

    // Ends the effect at once and removes it from its parent.
    void detachFromParent();

    void start(double seconds = std::numeric_limits<double>::max()) { m_emitter.start(seconds); }

    // Stops the emission. Existing particles stay until the end of their life, unless they are cleared.
    void stop(bool clearParticles = false);

    // The place in the container where new particles begin. Move it like any node. Of the existing particles, only
    // those that circle it follow.
    DisplayNode& source() { return m_source; }

    // Sets the direction in which particles fly, in radians and clockwise from the right.
    void setEmitAngle(double radians) { m_angle = radians; }

    // An upper limit for the life of a particle, in milliseconds.
    double maxParticleLifepan() const { return m_config->maxParticleLifespan(); }

    bool tick() override;

private:
    void onFramesLoaded();

    std::shared_ptr<const ParticlesConfigDesc> m_config;
    ParticleEmitter m_emitter;
    DisplayNode m_source;
    double m_angle;
    FrameLoader m_frameLoader;
};

} // namespace quintfell
