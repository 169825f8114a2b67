#pragma once

#include "core/scripts/juggler.h"
#include "display/frames/frame_loader.h"
#include "display/particles/particle_emitter.h"

#include <limits>
#include <memory>
#include <string_view>

namespace quintfell {

// A particle effect. A juggler advances it and lets it go when it has died out: after the emission has ended, and the
// last particle with it.
class ParticleSystem : public IAnimable {
public:
    // From a resource that names the "config" and the "texture". It must be loaded already; with a wrong one nothing is
    // thrown.
    static std::shared_ptr<ParticleSystem> byResId(std::string_view resId);

    ParticleSystem(std::shared_ptr<const ParticlesConfigDesc> config, std::string_view textureResId);

    void attachTo(DisplayNode& container) { m_emitter.attachTo(container); }

    // Ends the effect at once.
    void detachFromParent();

    void start(double seconds = std::numeric_limits<double>::max()) { m_emitter.start(seconds); }

    // Particles that fly live on, unless they are cleared.
    void stop(bool clearParticles = false);

    // Where new particles come from, within the container: move it as any node. Particles that fly stay behind.
    DisplayNode& source() { return m_source; }

    // The direction in which particles fly off: radians, clockwise from the right.
    void setEmitAngle(double radians) { m_angle = radians; }

    // The longest that a particle may be seen, in milliseconds.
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
