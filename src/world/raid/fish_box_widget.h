#pragma once

#include "world/raid/raid_target_widget.h"

#include <memory>

namespace quintfell {

// A box of fish in a room of the raided home. Selecting it makes it the target of the next theft. The thief is drawn by
// the box's animations, which take the thief's species and size.
class FishBoxWidget final : public RaidTargetWidget {
public:
    FishBoxWidget(FishBox& box, World& world);

    FishBox& agent() const { return *m_box; }

    void startTheftChoreography(const VisitorCat& thief, const ToolIds& toolIds);
    void finishTheftChoreographySuccess(std::int32_t tournamentPoints);
    void finishTheftChoreographyFail(std::int32_t tournamentPoints);

    void update() override;
    void receiveFocus() override;
    void releaseFocus() override;
    std::string_view debug_className() const override { return "FishBoxWidget"; }

private:
    bool isTouchable() const override { return m_box->canSteal(); }
    void addHitAreaTo(DisplayNodeTouch& target) const override { target.addHitArea(style().getRectangle("hitArea")); }
    void onStyleReloaded() override { update(); }

    std::shared_ptr<FishBox> m_box;
};

} // namespace quintfell
