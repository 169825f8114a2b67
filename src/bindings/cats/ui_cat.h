#pragma once

#include "ui/control/ui_leaf_base.h"
#include "world/cat/cat_animation.h"

#include <memory>
#include <string>

namespace quintfell {

// The control "ui/cat", which shows a cat. When the player switches to another cat, the old one walks out while the new
// one walks in.
class UICat final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UICat(const Archive& archive);

    // Accepts a UICatUpdateRequest, the id of the idle animation, or a number. An integer is a species, and any other
    // number is a scale.
    void update(const UIData& data) override;

    void tick() override;

private:
    // The animations for a switch in one direction.
    struct Transition {
        std::string in;
        std::string out;
    };

    Size measure() const override { return sizeOf(m_canvas.getBoundsInParent()); }
    void takeNumber(double number);
    void takeCat(const UICatUpdateRequest& request);
    const Transition* transitionTo(const UICatUpdateRequest& request) const;
    void playIdle();
    void dressCurrent();

    double cfg_skeletonScale;
    Transition cfg_prev;
    Transition cfg_next;
    std::string m_species;
    double m_scale;
    std::string m_idleAnimation;
    int m_lastTransitionId = 0;
    bool m_canPlayTransition = false; // false until the first UICatUpdateRequest, whose cat doesn't walk in
    DisplayNode m_canvas;
    std::unique_ptr<CatAnimation> m_current; // null without an idle animation
    std::unique_ptr<CatAnimation> m_leaving; // null except during a transition
};

} // namespace quintfell
