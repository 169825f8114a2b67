#pragma once

#include "display/skeleton/skeleton_animation.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// "ui/spine": a skeleton that may make an entrance, idles, plays an effect on request, and may leave with its window.
class UISkeleton final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UISkeleton(const Archive& archive);

    // Takes the id of the idle animation, which then starts anew, and the request for the effect.
    void update(const UIData& data) override;

    void handleWindowClosing() override;
    void tick() override;

private:
    // The entrance and the effect are both interludes: the idle animation follows them.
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
    std::unique_ptr<SkeletonAnimation> m_current; // may be none
};

} // namespace quintfell
