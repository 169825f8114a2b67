#pragma once

#include "core/serialization/archive.h"

#include <string>
#include <vector>

namespace quintfell {

// What a cat does when it has nothing to do: one animation in a circle, and now and then one of the variations.
class AnimVariatorDesc {
public:
    static AnimVariatorDesc create(const Archive& archive);
    static AnimVariatorDesc createByDefault(std::string animation);

    const std::string& defaultAnimation() const { return m_default; }
    bool hasVariations() const { return !m_variations.empty(); }

    // Between these lies the wait before a variation.
    int minIntervalMs() const { return m_minIntervalMs; }
    int maxIntervalMs() const { return m_maxIntervalMs; }

    // Each has the same chance.
    const std::string& selectVariation() const;

    friend bool operator==(const AnimVariatorDesc&, const AnimVariatorDesc&) = default;

private:
    std::string m_default;
    std::vector<std::string> m_variations;
    int m_minIntervalMs = 0;
    int m_maxIntervalMs = 0;
};

} // namespace quintfell
