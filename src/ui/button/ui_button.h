#pragma once

#include "ui/button/button_state.h"
#include "ui/button/interactive_transformer.h"
#include "ui/button/ui_clickable.h"

#include <memory>

namespace quintfell {

// "ui/button": a button that consists of pictures and a label and has their size. It can have a look for each state. In
// a state without a look, the previous one stays.
class UIButton final : public UIClickableBase, public IUIAnimatedControl {
public:
    explicit UIButton(const Archive& archive);

    // Also accepts a text or number, an icon, a phase and a description of changes. They apply to all looks.
    void update(const UIData& data) override;

    void tick() override;

private:
    void arrangeImpl() override;
    void onStateChanged() override;
    void drawDebug(QuadBatch& canvas) const override;

    // Measures the button. Returns true if its size has changed.
    bool measure();
    void onLookChanged();

    InteractiveTransformer m_transformer;
    ByInteractiveState<std::unique_ptr<ButtonState>> m_states;
    ButtonState* m_currentState = nullptr; // the visible one of the looks above
    Rectangle m_size;
};

} // namespace quintfell
