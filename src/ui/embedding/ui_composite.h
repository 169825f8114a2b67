#pragma once

#include "ui/control/ui_leaf_base.h"
#include "ui/embedding/composite_animation_with_ui.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/composite": a composite animation, perhaps with controls in its slots. On request it plays an effect and then
// goes back to its idle animation.
class UIComposite final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIComposite(const Archive& archive);

    // Plays from the beginning.
    void show() override;

    // Takes the idle animation, which then starts anew, as an id or a description; and the request for the effect.
    void update(const UIData& data) override;

    void tick() override;
    void close() override;

private:
    // A plain composite animation, or else the description of one with controls.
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

    Archive m_description; // for its context and its tints
    Choice cfg_effect;
    bool cfg_removeWhenComplete;
    Choice m_idle;
    Transform m_transform;
    bool m_playsEffect = false;
    std::unique_ptr<CompositeAnimationWithUI> m_current; // may be none
};

} // namespace quintfell
