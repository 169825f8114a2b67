#include "world/cat/anim_variator_desc.h"

#include "core/logger/logger.h"
#include "core/random/random.h"

#include <limits>

namespace quintfell {

AnimVariatorDesc AnimVariatorDesc::create(const Archive& archive) {
    AnimVariatorDesc variator;
    variator.m_default = archive.getString("default");
    variator.m_variations = textsOf(archive.getArray("variations"));
    variator.m_minIntervalMs = archive.getInteger("minIntervalMs");
    variator.m_maxIntervalMs = archive.getInteger("maxIntervalMs");
    return variator;
}

AnimVariatorDesc AnimVariatorDesc::createByDefault(std::string animation) {
    AnimVariatorDesc variator;
    variator.m_default = std::move(animation);
    variator.m_minIntervalMs = variator.m_maxIntervalMs = std::numeric_limits<int>::max();
    return variator;
}

const std::string& AnimVariatorDesc::selectVariation() const {
    if (!hasVariations()) {
        Logger::warning("[CatVariatorDesc][selectVariation] no variations");
        return m_default;
    }
    return m_variations[static_cast<std::size_t>(
        RandomUtils::numberRange(0, static_cast<double>(m_variations.size())))];
}

} // namespace quintfell
