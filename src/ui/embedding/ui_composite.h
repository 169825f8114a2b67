#pragma once

#include "ui/control/ui_leaf_base.h"
#include "ui/embedding/composite_animation_with_ui.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/composite": a composite animation, which may have controls in its slots. On request it plays an effect and then
// returns to its idle animation.
class UIComposite final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIComposite(const Archive& archive);

    // Also plays the animation from its beginning.
    void show() override;

    // Accepts an idle animation, as an id or a description, and starts it even if it is the same as before. A running
    // effect plays to its end first. Also accepts the request for the effect.
    void update(const UIData& data) override;

    void tick() override;
    void close() override;

private:
    // Either a plain composite animation, or the description of one with controls.
    struct Choice {
        bool empty() const { return composite.empty() && withUI.empty(); }

        std::string composite;
        std::string withUI;
    };

    Size measure() const override;
    void readIdle(const Archive& archive);
    void onIdleChanged();
    void play(const Choice& choice);
    void removeAnimation();

    Archive m_description; // kept for its context and its tints
    Choice cfg_effect;
    bool cfg_removeWhenComplete;
    Choice m_idle;
    Transform m_transform;
    bool m_playsEffect = false;
    std::unique_ptr<CompositeAnimationWithUI> m_current; // may be null
};

} // namespace quintfell
