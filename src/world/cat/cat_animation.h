#pragma once

#include "core/serialization/value.h"
#include "graphics/display_node.h"
#include "world/cat/cat_animation_lib.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace quintfell {

class DisplayNodeTouch;
class SkeletonAnimation;

// A cat of some species and size that does one thing: the skeletal animation that a description names, with its effect
// over it and its sound. An animation that can't be had shows nothing and is complete, so that nobody waits for it.
class CatAnimation {
public:
    CatAnimation(DisplayNode& parent, std::string_view resId, double skeletonScale, std::string_view species);
    ~CatAnimation();

    // The length for a cat of the default species: that of the animation or of its effect, whichever is longer.
    static int defaultFramesNum(std::string_view resId);
    static int vecFramesNum(std::span<const std::string> resIds);

    // Plays another animation from its beginning. The one that plays already goes on.
    void update(std::string_view resId);

    // Plays an animation from its beginning, also the one that plays already.
    void restart(std::string_view resId);
    void restart();

    void tick();

    // The animation and its effect have both played to their end once.
    bool complete() const;

    double skeletonScale() const { return m_scale; }
    void setSkeletonScale(double scale);

    // Another species begins the animation anew.
    void setSpecies(std::string_view species);

    // Lasts until the animation or the species changes, and leaves the effect as it is.
    void setVisible(bool visible);

    // A map from slot to attachment, for every animation from now on, but for no effect.
    void customize(const Value& customizations);

    void addHitAreaTo(DisplayNodeTouch& target) const;
    void detachFromParent() { m_node.detachFromParent(); }

private:
    bool switchTo(std::string_view resId);
    void rebuild();
    std::unique_ptr<SkeletonAnimation> createLayer(const std::string& resId, bool cyclic);
    void playSound() const;

    DisplayNode m_node;
    std::string m_species;
    double m_scale;
    Value m_customizations;
    CatAnimationLib::Missing m_missing;
    std::shared_ptr<const CatAnimationDesc> m_desc;
    std::unique_ptr<SkeletonAnimation> m_main;
    std::unique_ptr<SkeletonAnimation> m_effect;
    bool m_soundIsDue = false;
};

} // namespace quintfell
