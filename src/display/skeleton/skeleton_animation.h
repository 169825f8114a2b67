#pragma once

#include "core/events/subscription.h"
#include "core/serialization/value.h"
#include "display/completion.h"
#include "display/skeleton/skeleton_animation_desc.h"
#include "display/skeleton/skeleton_node.h"
#include "graphics/visual.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// Plays an animation of a skeleton. It shows nothing until the skeleton and all its pictures have loaded. Until then it
// remembers the animation, colour, scale, skin and attachments that the owner sets, but not the content for slots. If
// something can't be loaded, it counts as complete, so that nobody waits forever.
class SkeletonAnimation : public IAnimatedElementRestartable {
public:
    // Makes the animation of a resource whose description names the "skeleton" and the "animation".
    static std::unique_ptr<SkeletonAnimation> create(std::string_view animationResId, bool cyclic);

    // Returns the length of an animation resource. Doesn't need the skeleton to be loaded.
    static int framesNum(std::string_view animationResId);

    SkeletonAnimation(std::string_view resId, std::string_view animation, bool cyclic, std::string_view skin = {});

    DisplayNode& node() override { return m_node; }

    // Doesn't include the placement of the node.
    Rectangle bounds() const override { return m_node.getBounds(); }

    void applyColor(Color color) override;
    void tick() override;

    bool complete() const override { return m_complete; }

    int getFramesLenght() const override;

    using IAnimatedElementRestartable::restart;
    void restart(Subscription& held, std::function<void()> completed) override;

    // Plays another animation from its beginning. If the skeleton doesn't have it, the skeleton is shown at rest.
    void setAnimation(std::string_view name, bool cyclic);

    void setSkeletonScale(double scale);
    void setSkin(std::string_view name);

    // Sets attachments such as hats, tools and faces. The value is a map from slot to attachment. Other slots keep
    // theirs until an animation starts.
    void customize(const Value& customizations);

    // Plays the first animation on top of the current one, and then repeats the second one.
    void test_transit(std::string_view transition, std::string_view end);

    // Returns the bone's place in the node, or `otherwise` if no such bone has loaded.
    Point getBonePosition(std::string_view bone, Point otherwise = {}) const;

    // Returns the place, scale and opacity of a slot without its rotation, for an object that follows the slot.
    Transform getBonePosAndScale(std::string_view slot) const;

    // Shows other content in a slot, until the skeleton is reloaded. Does nothing before the skeleton has loaded. With
    // a rectangle, the content's origin lies at the rectangle's corner, and bounds() includes the rectangle in place of
    // the content.
    void setToSlot(std::string_view slot, DisplayNode& content,
                   const std::optional<Rectangle>& boundAndShift = std::nullopt);
    void setFrameToSlot(std::string_view slot, const Frame& frame);

    std::string debug_resId() const;

private:
    // A playing animation and the number of ticks so far. Without an animation it ends at once.
    struct Track {
        const SkeletonData::Animation* animation = nullptr;
        bool cyclic = false;
        int ticks = 0;

        // True once the animation was played to its end.
        bool ended() const;
        void apply(SkeletonPose& pose) const;
    };

    void onResourceUpdated();
    void onAtlasUpdated();
    void giveUp();
    void build();
    const SkeletonData::Animation* findAnimation(std::string_view name) const;
    int findSlot(std::string_view name) const;
    void playFromStart();
    void wearCustomizations();
    void applyTracks();

    IResHandler& m_resource; // lives as long as the program
    std::string m_animation;
    bool m_cyclic;
    std::string m_skin;
    double m_scale = 1;
    Value m_customizations;
    bool m_complete = false;
    Completion m_completion;
    Track m_track;
    Track m_transition;
    const SkeletonData::Animation* m_afterTransition = nullptr;
    SkeletonNode m_node;
    std::shared_ptr<const SkeletonData> m_comingSkeleton;
    std::unique_ptr<SkeletonAtlas> m_comingAtlas;
    Subscription m_listener;
};

} // namespace quintfell
