/*
 * Simulates particles and draws them as rotated quads in a single call. start() opens a period of
 * emission; each advance() moves the living particles, removes the expired ones and then adds new
 * ones. A particle draws its random values once, at birth, and stores its changes as rates per
 * second, so step() only adds them up. Particles either circle the current source or fly freely
 * under acceleration, as the configuration decides.
 */
#include "display/particles/particle_emitter.h"

#include "core/math/numbers.h"
#include "core/random/random.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

using Config = ParticlesConfigDesc;

ParticleEmitter::ParticleEmitter(std::shared_ptr<const Config> config) : m_config(std::move(config)) {
    toggleTouchable(false);
    // emit() never goes beyond maxParticles, so neither list has to grow while the emitter runs.
    m_particles.reserve(static_cast<std::size_t>(m_config->maxParticles));
    m_corners.reserve(m_particles.capacity() * 4);
}

void ParticleEmitter::setFrame(const Frame& frame) {
    m_frame = frame;
    m_link = TextureLink(frame.texture);
}

void ParticleEmitter::start(double duration) {
    m_emissionTime = duration;
    // Forgets the old place, so that a restart elsewhere leaves no trail from there.
    m_lastSource.reset();
}

void ParticleEmitter::advance(double seconds, Point source, double angle) {
    for (Particle& particle : m_particles)
        step(particle, seconds, source);
    // Removing comes before emitting, so expired particles make room for new ones in the same
    // step. New particles are first moved in the next call.
    std::erase_if(m_particles, [](const Particle& particle) { return particle.timeLeft <= 0; });
    if (emitting())
        emit(seconds, source, angle);
}

// Adds as many particles as are needed to keep the emitter full at their average life. They begin at random places
// between the old and the new place of the source, so that a fast source leaves an even trail.
void ParticleEmitter::emit(double seconds, Point source, double angle) {
    const double lifespan = std::max(Config::SHORTEST_LIFE, m_config->lifespan.middle);
    // With 100 particles at most and an average life of 2 seconds, a step of 0.1 seconds adds 5 to
    // the due count. Fractions stay in m_due for later steps, so short steps lose nothing. The
    // last step counts only the emission time that is left.
    m_due += std::min(seconds, m_emissionTime) * m_config->maxParticles / lifespan;
    // In the first step after start() there is no earlier place, so the way is zero and particles
    // begin at the source.
    const Point way = source - m_lastSource.value_or(source);
    // The count also goes down when the emitter is full. Otherwise the backlog would burst out as
    // soon as room appeared.
    for (; m_due >= 1; --m_due)
        if (m_particles.size() < static_cast<std::size_t>(m_config->maxParticles))
            m_particles.push_back(createParticle(source - way * RandomUtils::numberRange(0, 1), angle));
    m_lastSource = source;
    m_emissionTime -= seconds;
}

static double scatter(double variance) {
    return variance * RandomUtils::numberRange(-1, 1);
}

static double drawFrom(const Config::Range& range) {
    // A middle of 10 with a variance of 3 gives values from 7 to 13.
    return range.middle + scatter(range.variance);
}

static Tint drawFrom(const Config::TintRange& range) {
    const auto part = [&](auto channel) {
        // Goes through member pointers, so one formula serves the four channels. The clamp keeps
        // start and finish colours valid however large the variance is.
        return std::clamp(range.middle.*channel + static_cast<float>(scatter(range.variance.*channel)), 0.f, 1.f);
    };
    return {part(&Tint::red), part(&Tint::green), part(&Tint::blue), part(&Tint::alpha)};
}

ParticleEmitter::Particle ParticleEmitter::createParticle(Point source, double angle) const {
    const Config& config = *m_config;
    // The lower limit matters because the rates below are divided by the life.
    const double life = std::max(Config::SHORTEST_LIFE, drawFrom(config.lifespan));
    // The base direction comes from the caller; the configuration adds only the scatter.
    const double direction = angle + toRadians(scatter(config.angle.variance));
    const double speed = drawFrom(config.speed);
    const double radius = drawFrom(config.startRadius);
    const double size = std::max(0.0, drawFrom(config.startSize));
    const double finishSize = std::max(0.0, drawFrom(config.finishSize));
    const double rotation = toRadians(drawFrom(config.startRotation));
    const double finishRotation = toRadians(drawFrom(config.finishRotation));
    const Tint tint = drawFrom(config.startTint);
    const Tint finishTint = drawFrom(config.finishTint);
    // A channel that goes from 1 to 0 in 2 seconds changes by -0.5 per second.
    const auto change = [life](float from, float to) { return static_cast<float>((to - from) / life); };

    Particle particle{};
    particle.timeLeft = life;
    // The place of birth stays fixed, and the radial and tangential pull of a free particle refers
    // to it even when the source moves on.
    particle.origin = source;
    particle.place = source + Point{scatter(config.sourceVariance.x), scatter(config.sourceVariance.y)};
    particle.velocity = {speed * std::cos(direction), speed * std::sin(direction)};
    particle.radialAcceleration = drawFrom(config.radialAcceleration);
    particle.tangentialAcceleration = drawFrom(config.tangentialAcceleration);
    particle.direction = direction;
    particle.turning = toRadians(drawFrom(config.rotatePerSecond));
    particle.radius = radius;
    // Positive values shrink the circle: from radius 100 to 0 in 4 seconds is 25 per second.
    particle.approach = (radius - config.finishRadius) / life;
    particle.size = size;
    particle.growth = (finishSize - size) / life;
    particle.rotation = rotation;
    particle.spin = (finishRotation - rotation) / life;
    particle.tint = tint;
    particle.tintChange = {change(tint.red, finishTint.red), change(tint.green, finishTint.green),
                           change(tint.blue, finishTint.blue), change(tint.alpha, finishTint.alpha)};
    // A step of no time changes none of the running values but puts the particle on its circle.
    // Without it, the particle would be drawn near the source until the next step.
    if (config.isRadial)
        step(particle, 0, source);
    return particle;
}

void ParticleEmitter::step(Particle& particle, double seconds, Point source) const {
    particle.timeLeft -= seconds;
    if (m_config->isRadial) {
        particle.direction += particle.turning * seconds;
        particle.radius -= particle.approach * seconds;
        // Circles around the source of this step, so radial particles travel with a moving
        // emitter.
        particle.place = source + Point{std::cos(particle.direction), std::sin(particle.direction)} * particle.radius;
    } else {
        const Point way = particle.place - particle.origin;
        // Gives a vector of length 1: a way of (3, 4) becomes (0.6, 0.8), and sideward (-0.8,
        // 0.6). The lower limit avoids a division by zero for a particle still at its origin,
        // which then gets no radial or tangential pull.
        const Point outward = way * (1 / std::max(0.01, way.length()));
        const Point sideward{-outward.y, outward.x};
        const Point acceleration =
            m_config->gravity + outward * particle.radialAcceleration + sideward * particle.tangentialAcceleration;
        // The velocity is updated first, so the move already includes this step's acceleration.
        particle.velocity = particle.velocity + acceleration * seconds;
        particle.place = particle.place + particle.velocity * seconds;
    }
    particle.size += particle.growth * seconds;
    particle.rotation += particle.spin * seconds;
    const auto step = static_cast<float>(seconds);
    particle.tint.red += particle.tintChange.red * step;
    particle.tint.green += particle.tintChange.green * step;
    particle.tint.blue += particle.tintChange.blue * step;
    particle.tint.alpha += particle.tintChange.alpha * step;
}

// Draws each picture as wide as its particle's size.
void ParticleEmitter::draw(Painter& painter) const {
    if (m_particles.empty() || !m_frame.texture)
        return;
    const Texture& page = *m_frame.texture;
    const Rectangle& region = m_frame.region;
    // Texture coordinates are fractions of the whole page, and the same four serve every particle.
    const auto left = static_cast<float>(region.x / page.width());
    const auto top = static_cast<float>(region.y / page.height());
    const auto right = static_cast<float>(region.right() / page.width());
    const auto bottom = static_cast<float>(region.bottom() / page.height());
    m_corners.clear();
    for (const Particle& particle : m_particles) {
        // Half the picture's width, turned by the rotation. Its quarter turn below, scaled by the
        // region's proportions, is half the height: a size of 20 with a region of 64 by 32 gives a
        // quad of 20 by 10.
        const Point across = Point{std::cos(particle.rotation), std::sin(particle.rotation)} * (particle.size / 2);
        const Point down = Point{-across.y, across.x} * (region.height / region.width);
        const Color color = particle.tint.color();
        // step() adds to the tint without limits, so rounding can carry alpha slightly past 0 or
        // 1.
        const float alpha = std::clamp(particle.tint.alpha, 0.f, 1.f);
        const auto corner = [&](Point place, float u, float v) {
            m_corners.push_back({static_cast<float>(place.x), static_cast<float>(place.y), u, v, color, alpha});
        };
        corner(particle.place - across - down, left, top);
        corner(particle.place + across - down, right, top);
        corner(particle.place - across + down, left, bottom);
        corner(particle.place + across + down, right, bottom);
    }
    painter.quads(page, m_corners, m_config->blendMode);
}

} // namespace quintfell
