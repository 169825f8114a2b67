#pragma once

#include "display/animation/composite_animation.h"
#include "world/field/widget_base.h"

namespace quintfell {

class StarterPack;
class StarterPackManager;
class World;

// The starter pack, a present in the garden. It is visible while the pack can be bought or is being bought. The widget
// keeps the id and style of the item that it was made for, but shows the state of the StarterPackManager's current
// item. When there is no item left, it removes itself from the field.
class StarterPackWidget final : public WidgetBase {
public:
    StarterPackWidget(const StarterPack& pack, World& world);

    void update() override;
    void tick(bool fieldIsActive) override;
    void close() override;
    bool focusable() const override { return false; }
    std::string_view debug_className() const override { return "StarterPackWidget"; }

private:
    IFocusableFieldWidget* onTap() override;
    void onStyleReloaded() override;
    void addHitAreaTo(DisplayNodeTouch& target) const override;
    bool isTouchable() const override;

    StarterPackManager& m_manager; // the manager outlives the field
    std::unique_ptr<CompositeAnimation> m_animation;
    Subscription m_managerObserver;
};

} // namespace quintfell
