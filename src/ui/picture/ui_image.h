#pragma once

#include "display/animation/animation.h"
#include "ui/control/ui_leaf_base.h"

namespace quintfell {

// "ui/image": a picture, or a short film of pictures.
class UIImage final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIImage(const Archive& archive);

    // Accepts a colour and the id of a picture, which may also be the "src" of a description.
    void update(const UIData& data) override;

    void tick() override { m_animation.tick(); }

private:
    Size measure() const override { return roundedUp(m_animation.bounds()); }
    void showPicture(std::string_view id);

    Animation m_animation;
};

} // namespace quintfell
