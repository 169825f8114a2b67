#pragma once

#include "display/particles/particles_config_desc.h"
#include "graphics/display_node.h"
#include "graphics/frame.h"
#include "graphics/painter.h"

#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// Moves and draws the particles of one effect. When the source moves, only particles that circle it follow.
class ParticleEmitter : public DisplayNode {
public:
    explicit ParticleEmitter(std::shared_ptr<const ParticlesConfigDesc> config);

    // Sets the picture of the particles. They are invisible without one.
    void setFrame(const Frame& frame);

    // Emits particles for this duration in seconds.
    void start(double duration);

    void stop() { m_emissionTime = 0; }
    void clearParticles() { m_particles.clear(); }
    bool emitting() const { return m_emissionTime > 0; }
    std::size_t particles() const { return m_particles.size(); }

    // Advances all particles. New ones fly in directions around the angle, which is in radians.
    void advance(double seconds, Point source, double angle);

protected:
    void draw(Painter& painter) const override;

private:
    // Some properties change evenly during the particle's life. Their speed of change is stored beside them.
    struct Particle {
        double timeLeft;
        Point place;
        Point origin;
        Point velocity;
        double radialAcceleration;
        double tangentialAcceleration;
        double direction; // the angle from the source, for particles that circle it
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
    double m_due = 0; // the number of particles to emit, with the fraction of the next one
    std::vector<Particle> m_particles;
    mutable std::vector<Vertex> m_corners; // a member only to keep its memory
};

} // namespace quintfell
