#pragma once

#include "core/math/geometry.h"
#include "core/serialization/byte_reader.h"
#include "graphics/blend_mode.h"
#include "graphics/tint.h"
#include "resources/res_handler.h"

namespace quintfell {

// The settings of a particle emitter, a resource that is stored as a short XML text. Lengths are in units of the scene,
// times in seconds, and angles in degrees, clockwise on the screen. A missing setting is 0, so that an XML element
// without any settings emits nothing.
class ParticlesConfigDesc : public ResContent {
public:
    // A range of values. Each particle has a random value that differs from the middle by at most the variance.
    struct Range {
        double middle = 0;
        double variance = 0;
    };

    struct TintRange {
        Tint middle;
        Tint variance;
    };

    static constexpr double SHORTEST_LIFE = 0.01; // in seconds

    ParticlesConfigDesc() = default;

    // Throws DataError for an invalid text.
    explicit ParticlesConfigDesc(ByteReader& in);

    // An upper limit for the life of a particle, in milliseconds.
    double maxParticleLifespan() const;

    int maxParticles = 0;
    Range lifespan;
    Point source;         // the first place of the emitter
    Point sourceVariance; // how far from the emitter a particle can begin, unless radial
    Range angle;
    BlendMode blendMode = BlendMode::NORMAL;

    // These change from the start value to the end value during a particle's life.
    Range startSize;
    Range finishSize;
    Range startRotation;
    Range finishRotation;
    TintRange startTint;
    TintRange finishTint;

    // Radial particles circle the emitter while they come nearer. Others fly away and are pulled by forces.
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
