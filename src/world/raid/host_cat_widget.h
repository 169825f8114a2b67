#pragma once

#include "world/raid/raid_target_widget.h"

#include <memory>

namespace quintfell {

// A cat that guards a room of the raided home. Selecting it makes it the victim of the next attack.
class HostCatWidget final : public RaidTargetWidget {
public:
    HostCatWidget(HostCat& cat, World& world);

    HostCat& agent() const { return *m_cat; }

    void startAttack(const ToolIds& toolIds) { startAttempt("attackStart", toolIds); }
    void startAttackSuccess(std::int32_t tournamentPoints);
    void startAttackFail(std::int32_t tournamentPoints, bool freeKey);
    void cancelAttack() { cancelWaitingActions(); }

    void update() override;
    void receiveFocus() override;
    void releaseFocus() override;
    std::string_view debug_className() const override { return "HostCatWidget"; }

private:
    bool isTouchable() const override { return m_cat->catState() == HostCatState::Normal; }
    void addHitAreaTo(DisplayNodeTouch& target) const override { player().addHitAreaTo(target); }
    AnimVariatorDesc variatorByState() const;

    std::shared_ptr<HostCat> m_cat;
    Subscription m_hitAreaObserver;
};

} // namespace quintfell
