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

// Plays an animation of a skeleton. It shows nothing until the skeleton and all its pictures are there; whatever the
// owner sets before then is remembered. When they can't be had it is complete, so that nobody waits for ever.
class SkeletonAnimation : public IAnimatedElementRestartable {
public:
    // From an animation resource, whose description names the "skeleton" and the "animation" in it.
    static std::unique_ptr<SkeletonAnimation> create(std::string_view animationResId, bool cyclic);

    // The length of an animation resource, also before its skeleton has loaded.
    static int framesNum(std::string_view animationResId);

    SkeletonAnimation(std::string_view resId, std::string_view animation, bool cyclic, std::string_view skin = {});

    DisplayNode& node() override { return m_node; }

    // Without the placement of the node.
    Rectangle bounds() const override { return m_node.getBounds(); }

    void applyColor(Color color) override;
    void tick() override;

    bool complete() const override { return m_complete; }

    int getFramesLenght() const override;

    using IAnimatedElementRestartable::restart;
    void restart(Subscription& held, std::function<void()> completed) override;

    // Plays another animation from its beginning. One that the skeleton lacks shows it at rest.
    void setAnimation(std::string_view name, bool cyclic);

    void setSkeletonScale(double scale);
    void setSkin(std::string_view name);

    // A map from slot to attachment: hats, tools and faces that the skeleton wears from now on.
    void customize(const Value& customizations);

    // Plays the first animation over the current one, and then the second one in a circle.
    void test_transit(std::string_view transition, std::string_view end);

    // Where the bone is, in the node; the other point while there is no such bone.
    Point getBonePosition(std::string_view bone, Point otherwise = {}) const;

    // Place, scale and opacity for something that goes with a slot, without its rotation.
    Transform getBonePosAndScale(std::string_view slot) const;

    // Shows something else in a slot. It lasts until the skeleton is loaded anew, and does nothing before it is loaded.
    // A rectangle tells where the content begins, and how much room it counts for.
    void setToSlot(std::string_view slot, DisplayNode& content,
                   const std::optional<Rectangle>& boundAndShift = std::nullopt);
    void setFrameToSlot(std::string_view slot, const Frame& frame);

    std::string debug_resId() const;

private:
    // What plays: an animation for a number of ticks so far, or nothing, which ends at once.
    struct Track {
        const SkeletonData::Animation* animation = nullptr;
        bool cyclic = false;
        int ticks = 0;

        // It was played to its end at least once.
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
