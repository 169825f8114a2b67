#pragma once

#include "core/serialization/archive.h"

#include <string>
#include <vector>

namespace quintfell {

// The animations of an idle cat: a default one that repeats, and variations that play now and then.
class AnimVariatorDesc {
public:
    static AnimVariatorDesc create(const Archive& archive);
    static AnimVariatorDesc createByDefault(std::string animation);

    const std::string& defaultAnimation() const { return m_default; }
    bool hasVariations() const { return !m_variations.empty(); }

    // The shortest and the longest wait before a variation.
    int minIntervalMs() const { return m_minIntervalMs; }
    int maxIntervalMs() const { return m_maxIntervalMs; }

    // Returns a random variation. Each has the same chance.
    const std::string& selectVariation() const;

    friend bool operator==(const AnimVariatorDesc&, const AnimVariatorDesc&) = default;

private:
    std::string m_default;
    std::vector<std::string> m_variations;
    int m_minIntervalMs = 0;
    int m_maxIntervalMs = 0;
};

} // namespace quintfell
