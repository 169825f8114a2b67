#pragma once

#include "display/particles/particles_config_desc.h"
#include "graphics/display_node.h"
#include "graphics/frame.h"
#include "graphics/painter.h"

#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// The particles of one effect: where they are and how they look. They stay behind when their source moves on.
class ParticleEmitter : public DisplayNode {
public:
    explicit ParticleEmitter(std::shared_ptr<const ParticlesConfigDesc> config);

    // What each particle looks like; nothing is seen before.
    void setFrame(const Frame& frame);

    // Throws particles for so many seconds.
    void start(double duration);

    void stop() { m_emissionTime = 0; }
    void clearParticles() { m_particles.clear(); }
    bool emitting() const { return m_emissionTime > 0; }
    std::size_t particles() const { return m_particles.size(); }

    // The angle, in radians, is the middle of the directions in which new particles fly.
    void advance(double seconds, Point source, double angle);

protected:
    void draw(Painter& painter) const override;

private:
    // What changes evenly over the life of a particle holds its speed of change beside it.
    struct Particle {
        double timeLeft;
        Point place;
        Point origin;
        Point velocity;
        double radialAcceleration;
        double tangentialAcceleration;
        double direction; // from the source, of those that circle it
        double turning;
        double radius;
        double approach;
        double size;
        double growth;
        double rotation;
        double spin;
        Tint tint;
        Tint tintChange;
    };

    void emit(double seconds, Point source, double angle);
    Particle createParticle(Point source, double angle) const;
    void step(Particle& particle, double seconds, Point source) const;

    std::shared_ptr<const ParticlesConfigDesc> m_config;
    Frame m_frame;
    TextureLink m_link;
    double m_emissionTime = 0;
    std::optional<Point> m_lastSource;
    double m_due = 0; // particles that should be there by now, with the fraction of the next one
    std::vector<Particle> m_particles;
    mutable std::vector<Vertex> m_corners; // kept for its memory
};

} // namespace quintfell
