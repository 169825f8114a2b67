#pragma once

#include "display/animation/composite_animation.h"
#include "ui/button/ui_clickable.h"

#include <memory>
#include <optional>
#include <string>

namespace quintfell {

// "ui/checkbox": shows whether something is checked. A change of the same subject is animated. The state of another
// subject is shown at once.
class UICheckbox final : public UIClickableBase, public IUIAnimatedControl {
public:
    explicit UICheckbox(const Archive& archive);

    void update(const UIData& data) override;
    void tick() override;

private:
    void arrangeImpl() override;
    void showChange();
    void showEnd();
    void showAnimation(const std::string& resId);

    Archive m_style;
    Rectangle m_zone;
    std::string m_logicId;
    std::optional<bool> m_checked;
    bool m_isChanging = false;
    std::unique_ptr<CompositeAnimation> m_animation;
};

} // namespace quintfell
