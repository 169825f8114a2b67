#include "display/particles/particles_config_desc.h"

#include "core/math/numbers.h"

#include <pugixml.hpp>

#include <algorithm>
#include <cmath>

namespace quintfell {

static constexpr std::string_view HEAD = "PEX";
static constexpr int MOST_PARTICLES = 5000; // the limit for a configuration that asks for more

namespace {

// Reads the settings, each of which is a child element of the XML text.
class Settings {
public:
    explicit Settings(const pugi::xml_node& config) : m_config(config) {}

    double number(const char* setting, const char* attribute = "value") const {
        const double number = m_config.child(setting).attribute(attribute).as_double();
        return std::isfinite(number) ? number : 0;
    }

    ParticlesConfigDesc::Range range(const char* middle, const char* variance, const char* attribute = "value") const {
        return {number(middle, attribute), number(variance, attribute)};
    }

    ParticlesConfigDesc::TintRange tintRange(const char* middle, const char* variance) const {
        return {tint(middle), tint(variance)};
    }

    // Finds the blend mode that matches the two GPU blend factors in the settings.
    BlendMode blendMode() const {
        constexpr int ONE = 1;
        constexpr int ONE_LESS_SOURCE_COLOR = 0x301;
        constexpr int TARGET_COLOR = 0x306;
        const int source = toInt32(number("blendFuncSource"));
        const int target = toInt32(number("blendFuncDestination"));
        if (target == ONE)
            return BlendMode::ADD;
        if (target == ONE_LESS_SOURCE_COLOR)
            return BlendMode::SCREEN;
        return source == TARGET_COLOR ? BlendMode::MULTIPLY : BlendMode::NORMAL;
    }

private:
    Tint tint(const char* setting) const {
        const auto part = [&](const char* attribute) { return static_cast<float>(number(setting, attribute)); };
        return {part("red"), part("green"), part("blue"), part("alpha")};
    }

    pugi::xml_node m_config;
};

} // namespace

ParticlesConfigDesc::ParticlesConfigDesc(ByteReader& in) {
    if (in.text(HEAD.size()) != HEAD)
        in.fail("no particles");
    const std::string xml = in.text(in.u16());
    pugi::xml_document document;
    if (const auto result = document.load_string(xml.c_str()); !result)
        in.fail(result.description());

    const Settings from(document.document_element());
    maxParticles = std::clamp(toInt32(from.number("maxParticles")), 0, MOST_PARTICLES);
    lifespan = from.range("particleLifeSpan", "particleLifespanVariance");
    source = {from.number("sourcePosition", "x"), from.number("sourcePosition", "y")};
    sourceVariance = {from.number("sourcePositionVariance", "x"), from.number("sourcePositionVariance", "y")};
    angle = from.range("angle", "angleVariance");
    blendMode = from.blendMode();

    startSize = from.range("startParticleSize", "startParticleSizeVariance");
    finishSize = from.range("finishParticleSize", "FinishParticleSizeVariance");
    startRotation = from.range("rotationStart", "rotationStartVariance");
    finishRotation = from.range("rotationEnd", "rotationEndVariance");
    startTint = from.tintRange("startColor", "startColorVariance");
    finishTint = from.tintRange("finishColor", "finishColorVariance");

    isRadial = from.number("emitterType") == 1;
    speed = from.range("speed", "speedVariance");
    gravity = {from.number("gravity", "x"), from.number("gravity", "y")};
    radialAcceleration = from.range("radialAcceleration", "radialAccelVariance");
    tangentialAcceleration = from.range("tangentialAcceleration", "tangentialAccelVariance");
    startRadius = from.range("maxRadius", "maxRadiusVariance");
    finishRadius = from.number("minRadius");
    rotatePerSecond = from.range("rotatePerSecond", "rotatePerSecondVariance");
}

double ParticlesConfigDesc::maxParticleLifespan() const {
    return (std::max(SHORTEST_LIFE, lifespan.middle) + 2 * lifespan.variance) * 1000;
}

} // namespace quintfell
