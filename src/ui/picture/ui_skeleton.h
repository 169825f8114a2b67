#pragma once

#include "display/skeleton/skeleton_animation.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// "ui/spine": a skeleton with an idle animation. It can play an entrance at first, an effect on request, and, as its
// last animation, an exit when the window closes or hides.
class UISkeleton final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UISkeleton(const Archive& archive);

    // Accepts the id of an idle animation, and starts it even if it is the same as before. A running entrance or effect
    // plays to its end first. Also accepts the request for the effect.
    void update(const UIData& data) override;

    void handleWindowClosing() override;
    void tick() override;

private:
    // INTERLUDE is the entrance or the effect. The idle animation follows both.
    enum class State { IDLE, INTERLUDE, OUT };

    Size measure() const override;
    void startIdle();
    void play(State state, const std::string& id);

    std::string cfg_outAnimation;
    std::string cfg_effectAnimation;
    bool cfg_cyclic;
    bool cfg_removeWhenComplete;
    Transform cfg_transform;
    std::optional<Color> cfg_color;
    std::string m_idleAnimation;
    State m_state = State::IDLE;
    std::unique_ptr<SkeletonAnimation> m_current; // may be null
};

} // namespace quintfell
