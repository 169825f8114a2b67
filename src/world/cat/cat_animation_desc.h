#pragma once

#include "core/math/geometry.h"
#include "world/cat/cat_resource_selector.h"

#include <string>

namespace quintfell {

// An animation of a cat, for all species: a skeletal animation, and perhaps an effect that is drawn over it.
struct CatAnimationDesc {
    CatResourceSelector animation;
    CatResourceSelector effect;
    bool animationCyclic = false;
    bool effectCyclic = false;
    Rectangle hitArea; // at scale 1
    std::string sound; // the alias of a sound that plays when the animation begins

    static CatAnimationDesc create(const Archive& archive);
};

} // namespace quintfell
