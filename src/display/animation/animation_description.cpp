/*
 * Keeps the names of a skeletal and a composite animation from a configuration and makes the
 * matching element on request. The constructor loads no animation. create() relies on
 * createOrNull() and puts an empty animation in place of a missing one, so its callers get an
 * element in either case.
 */
#include "display/animation/animation_description.h"

#include "core/logger/logger.h"
#include "display/animation/composite_animation.h"
#include "display/animation/empty_animation.h"
#include "display/skeleton/skeleton_animation.h"

namespace quintfell {

AnimationDescription::AnimationDescription(const Archive& archive)
    : cfg_skeleton(archive.getString("spine")),
      cfg_cyclic(archive.getBool("cyclic", true)),
      cfg_composite(archive.getString("composite")),
      cfg_randomizeStart(archive.getBool("randomizeStart")) {}

std::unique_ptr<IAnimatedElement> AnimationDescription::createOrNull() const {
    if (!cfg_skeleton.empty())
        return SkeletonAnimation::create(cfg_skeleton, cfg_cyclic);
    // cfg_cyclic isn't passed on, since a composite takes this from its own resource.
    if (!cfg_composite.empty())
        return std::make_unique<CompositeAnimation>(cfg_composite, cfg_randomizeStart);
    return nullptr;
}

std::unique_ptr<IAnimatedElement> AnimationDescription::create() const {
    if (auto animation = createOrNull())
        return animation;
    Logger::error("Incorrect animation description");
    return std::make_unique<EmptyAnimation>();
}

} // namespace quintfell
