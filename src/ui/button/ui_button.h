#pragma once

#include "ui/button/button_state.h"
#include "ui/button/interactive_transformer.h"
#include "ui/button/ui_clickable.h"

#include <memory>

namespace quintfell {

// "ui/button": a button made of pictures and a label, as large as they are. It may have a look for each state; a state
// without one keeps the look that is shown.
class UIButton final : public UIClickableBase, public IUIAnimatedControl {
public:
    explicit UIButton(const Archive& archive);

    // Also takes a text or number, an icon, a phase and a description of changes, each for all its looks.
    void update(const UIData& data) override;

    void tick() override;

private:
    void arrangeImpl() override;
    void onStateChanged() override;
    void drawDebug(QuadBatch& canvas) const override;

    // True when the size has changed.
    bool measure();
    void onLookChanged();

    InteractiveTransformer m_transformer;
    ByInteractiveState<std::unique_ptr<ButtonState>> m_states;
    ButtonState* m_currentState = nullptr; // of those
    Rectangle m_size;
};

} // namespace quintfell
