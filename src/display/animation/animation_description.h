#pragma once

#include "core/serialization/archive.h"
#include "graphics/visual.h"

#include <memory>
#include <string>

namespace quintfell {

// The name of an animation in a configuration: a skeletal one under "spine" or a composite one under "composite". If
// both are given, "spine" counts. The caller owns the animations that this makes.
class AnimationDescription {
public:
    explicit AnimationDescription(const Archive& archive);

    // Returns null if the description names no animation.
    std::unique_ptr<IAnimatedElement> createOrNull() const;

    // Like createOrNull(), but logs a missing animation and returns an empty one.
    std::unique_ptr<IAnimatedElement> create() const;

    // The resource ids; empty if not given.
    const std::string& skeletonOrNull() const { return cfg_skeleton; }
    const std::string& compositeOrNull() const { return cfg_composite; }

private:
    std::string cfg_skeleton;
    bool cfg_cyclic;
    std::string cfg_composite;
    bool cfg_randomizeStart;
};

} // namespace quintfell
