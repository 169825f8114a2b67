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

// Shows a cat of a given species and size in one animation: a skeletal animation, perhaps with an effect over it and a
// sound, as a CatAnimationDesc describes them. A missing animation shows nothing and counts as complete, so that nobody
// waits for it.
class CatAnimation {
public:
    CatAnimation(DisplayNode& parent, std::string_view resId, double skeletonScale, std::string_view species);
    ~CatAnimation();

    // Returns the length in frames for the default species: that of the animation or of its effect, whichever is
    // longer.
    static int defaultFramesNum(std::string_view resId);
    static int vecFramesNum(std::span<const std::string> resIds);

    // Plays an animation from its beginning. If it is the current animation, it just goes on.
    void update(std::string_view resId);

    // Plays an animation from its beginning, even if it is the current one.
    void restart(std::string_view resId);
    void restart();

    void tick();

    // True once the animation and its effect have both played to their end.
    bool complete() const;

    double skeletonScale() const { return m_scale; }
    void setSkeletonScale(double scale);

    // Starts the animation again if the species is a different one.
    void setSpecies(std::string_view species);

    // Shows or hides the cat, but not its effect, until the animation or the species changes.
    void setVisible(bool visible);

    // Sets the attachments of slots, as a map from slot to attachment. It applies to the current and all later
    // animations, but not to effects.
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
