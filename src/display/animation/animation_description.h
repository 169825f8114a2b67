#pragma once

#include "core/serialization/archive.h"
#include "graphics/visual.h"

#include <memory>
#include <string>

namespace quintfell {

// How configurations name an animation, of whatever kind: a skeletal one under "spine", which counts first, or a
// composite one under "composite". Each player that it makes is the caller's.
class AnimationDescription {
public:
    explicit AnimationDescription(const Archive& archive);

    // Null when the description names no animation.
    std::unique_ptr<IAnimatedElement> createOrNull() const;

    // An empty animation then, and a log line.
    std::unique_ptr<IAnimatedElement> create() const;

    // The ids; empty for none.
    const std::string& skeletonOrNull() const { return cfg_skeleton; }
    const std::string& compositeOrNull() const { return cfg_composite; }

private:
    std::string cfg_skeleton;
    bool cfg_cyclic;
    std::string cfg_composite;
    bool cfg_randomizeStart;
};

} // namespace quintfell
