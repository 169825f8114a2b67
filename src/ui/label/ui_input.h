#pragma once

#include "display/text/native_text_input_label.h"
#include "ui/control/ui_leaf_base.h"
#include "ui/label/followed_text.h"

namespace quintfell {

// "ui/input": a field into which the player can write. The text is kept under the input's "name", so that the next
// window can show it again.
class UIInput final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIInput(const Archive& archive);

    // Accepts a size.
    void update(const UIData& data) override;

    void tick() override;
    void handleWindowCovered(bool covered) override;
    void close() override;

private:
    Size measure() const override { return {m_field.width(), m_field.height()}; }

    NativeTextInputLabel m_field;
    bool m_wasShown = false;
    FollowedText m_hint{[this](std::string_view text) { m_field.setDefaultText(text); }};
};

} // namespace quintfell
