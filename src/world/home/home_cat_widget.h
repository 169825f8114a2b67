#pragma once

#include "servermodel/home/home_cat.h"
#include "world/cat/cat_player.h"
#include "world/field/widget_base.h"
#include "world/field/widget_timer.h"

#include <memory>

namespace quintfell {

class CmdPlayWidgetCatEffect;
class WaitingWidgetCatEffect;
class World;

// One of the player's cats on the home's ground. It grows with its level. A timer shows that it is injured, and a wish
// shows that it lies in a coma or is ready to learn its first skill. Hints find the cat by its state, as
// "HomeCat_Normal". A healthy cat that can learn skills also has the name "HomeCat_Beginner" when it is ready for its
// first skill, and "HomeCat_Skilled" otherwise.
class HomeCatWidget final : public WidgetBase {
public:
    HomeCatWidget(HomeCat& cat, World& world);

    HomeCat& agent() const { return *m_cat; }

    void startInjuryTherapy(bool healed) { startTherapy("injuryTherapyAnimation", "injuryRecoveryAnimation", healed); }
    void startComaTherapy(bool healed) { startTherapy("comaTherapyAnimation", "comaRecoveryAnimation", healed); }
    void startBornEffect() { m_player.queue(style().getString("birthAnimation")); }

    // Both functions make an effect that looks like this cat and may outlive the widget. The first effect plays at this
    // cat's place, the second at the place of the given widget.
    std::shared_ptr<WaitingWidgetCatEffect> createWaitingEffect(std::string_view resId) const;
    std::shared_ptr<CmdPlayWidgetCatEffect> createCmdPlayEffect(std::string_view resId, const IFieldWidget& at) const;

    void update() override;
    void tick(bool fieldIsActive) override;
    void close() override;
    void receiveFocus() override;
    void releaseFocus() override;
    std::string_view debug_className() const override { return "HomeCatWidget"; }

private:
    IFocusableFieldWidget* onTap() override;
    void onStyleReloaded() override { applyScale(); }
    void addHitAreaTo(DisplayNodeTouch& target) const override { m_player.addHitAreaTo(target); }

    AnimVariatorDesc variatorByState() const;
    bool wantsToLearn() const;
    std::string_view schoolAnchor() const;
    void applyScale();
    void validateUI();
    void startTherapy(std::string_view therapyKey, std::string_view recoveryKey, bool healed);

    Ref<World> m_world;
    std::shared_ptr<HomeCat> m_cat;
    HomeCatState m_lastState;
    CatPlayer m_player;
    WidgetTimer m_timer;
    Subscription m_hitAreaObserver;
};

} // namespace quintfell
