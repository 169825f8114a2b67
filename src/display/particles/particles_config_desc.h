#pragma once

#include "core/math/geometry.h"
#include "core/serialization/byte_reader.h"
#include "graphics/blend_mode.h"
#include "graphics/tint.h"
#include "resources/res_handler.h"

namespace quintfell {

// How an emitter throws its particles: a resource of its own, stored as a short XML text. Lengths are in units of the
// scene, times in seconds, angles in degrees, clockwise on the screen. What the text lacks is 0, so that an empty one
// throws nothing.
class ParticlesConfigDesc : public ResContent {
public:
    // Each particle draws its own value, at most the variance away from the middle.
    struct Range {
        double middle = 0;
        double variance = 0;
    };

    struct TintRange {
        Tint middle;
        Tint variance;
    };

    static constexpr double SHORTEST_LIFE = 0.01; // seconds

    ParticlesConfigDesc() = default;

    // Throws DataError.
    explicit ParticlesConfigDesc(ByteReader& in);

    // The longest that a particle may be seen, in milliseconds.
    double maxParticleLifespan() const;

    int maxParticles = 0;
    Range lifespan;
    Point source;         // where the emitter stands until it is moved
    Point sourceVariance; // how far from the emitter particles may begin
    Range angle;
    BlendMode blendMode = BlendMode::NORMAL;

    // From the beginning of a particle to its end.
    Range startSize;
    Range finishSize;
    Range startRotation;
    Range finishRotation;
    TintRange startTint;
    TintRange finishTint;

    // Particles either fly off and are pulled by forces, or circle the emitter while they come nearer.
    bool isRadial = false;
    Range speed;
    Point gravity;
    Range radialAcceleration;
    Range tangentialAcceleration;
    Range startRadius;
    double finishRadius = 0;
    Range rotatePerSecond;
};

} // namespace quintfell
