#pragma once

#include "ui/control/ui_leaf_base.h"
#include "world/cat/cat_animation.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/cat": a cat in a window. When the player steps to another one, the old cat walks out while the new one walks in.
class UICat final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UICat(const Archive& archive);

    // Takes a whole cat, the id of the idle animation, or a number: a whole one is a species, any other a scale.
    void update(const UIData& data) override;

    void tick() override;

private:
    // The animations for a step in one direction.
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
    bool m_canPlayTransition = false; // the first cat is simply there
    DisplayNode m_canvas;
    std::unique_ptr<CatAnimation> m_current; // none without an idle animation
    std::unique_ptr<CatAnimation> m_leaving; // only during a transition
};

} // namespace quintfell
