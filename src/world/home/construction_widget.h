#pragma once

#include "display/animation/animation_description.h"
#include "servermodel/home/constructions.h"
#include "world/field/widget_base.h"
#include "world/field/widget_timer.h"
#include "world/home/construction_descs.h"

#include <memory>
#include <optional>

namespace quintfell {

class Animation;
class IAnimatedElement;
class World;

// A building on the home's ground: locked, idle or at work, with a timer while it works, a balloon when its product is
// ready, and a marker when the player can afford its upgrade. Hints find it by the type of its place, as
// "Construction_incubator", or as "Construction_incubator_Ready" while its product waits.
class ConstructionWidget final : public WidgetBase {
public:
    // Returns the widget of the construction that the player has selected, or null.
    static ConstructionWidget* selectedOrNull(World& world);

    ConstructionWidget(AbstractConstruction& source, World& world);
    ~ConstructionWidget() override;

    AbstractConstruction& source() const { return *m_source; }

    // Both descriptions are replaced when the style is reloaded, so don't keep the pointers.
    const ConstructionContextMenuDesc* contextMenuDescOrNull() const { return m_contextMenuDesc.get(); }
    const UpgradeWindowDesc* upgradeWindowDescOrNull() const { return m_upgradeWindowDesc.get(); }
    AnimationDescription normalAnimation() const { return AnimationDescription(style().getDesc("normalAnimation")); }

    bool isLocalEnoughMaterialsForUpgrade() const;

    void playProfitEffect(std::int32_t packedType, std::int32_t num);
    void playUpgradeEffect();

    void update() override;
    void tick(bool fieldIsActive) override;
    void close() override;
    void receiveFocus() override;
    void releaseFocus() override;
    std::string_view debug_className() const override { return "ConstructionWidget"; }

private:
    IFocusableFieldWidget* onTap() override;
    void onStyleReloaded() override { readStyle(); }
    void addHitAreaTo(DisplayNodeTouch& target) const override { target.addHitArea(style().getRectangle("hitArea")); }

    void collect();
    void readStyle();
    void validate();
    void updateAnimation();

    Ref<World> m_world;
    std::shared_ptr<AbstractConstruction> m_source;
    std::unique_ptr<ConstructionContextMenuDesc> m_contextMenuDesc;
    std::unique_ptr<UpgradeWindowDesc> m_upgradeWindowDesc;
    std::string_view m_animationKey;
    std::unique_ptr<IAnimatedElement> m_animation;
    WidgetTimer m_timer;
    std::unique_ptr<Animation> m_marker;
    Subscription m_materialsObserver;
};

} // namespace quintfell
