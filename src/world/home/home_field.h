#pragma once

#include "ui/scroll/scroll_drag_adapter.h"
#include "world/field/field_base.h"

namespace quintfell {

// The player's home: a ground that is larger than the stage and is dragged within its "scrollZone".
class HomeField final : public FieldBase, private IScrollDragListener {
public:
    static constexpr std::string_view POSITION_TYPE_CAT = "cat";
    static constexpr std::string_view POSITION_TYPE_INCUBATOR = "incubator";
    static constexpr std::string_view POSITION_TYPE_FACTORY = "factory";
    static constexpr std::string_view POSITION_TYPE_FISH_STORAGE = "fishStorage";
    static constexpr std::string_view POSITION_TYPE_SOUL_STORAGE = "soulStorage";
    static constexpr std::string_view POSITION_TYPE_STARTER_PACK = "starterPack";

    HomeField(NodeAnchors& anchors, DisplayNode& layer, Size stage);

    void tick() override;
    void onResize(Size stage) override;
    std::string_view soundTag() const override { return "home"; }

    // Where the stage's top left corner lies on the scaled ground.
    Point scroll() const { return m_scroll; }

    // Also beyond the zone.
    void setScroll(Point scroll);

    // Of the zone.
    void moveToCenter();

    // Something on the ground: that glides until it lies in the middle of the stage, as far as the zone lets it. False
    // for anything else.
    bool bringIntoSight(const DisplayNode& node);

    // Something happens at this point of the ground. Unless the player sees it anyway, the ground glides there.
    void follow(Point ground);

private:
    bool clickDisabledByDrag() const override { return ScrollDragAdapter::of(m_dragArea)->clickDisabledByDrag(); }

    std::optional<Rectangle> onClick(Point place) override;
    void onDragStart(Point displacement) override;
    void onDragMove(Point displacement) override;
    void onDragFinish(Point displacement) override { onDragMove(displacement); }

    // All that the scroll may be at rest. Its size is negative where the zone is smaller than the stage.
    Rectangle scrollLimits() const;

    // With the nearest to it that the scroll may be at rest.
    Point atRest(Point scroll) const;

    // As far as the zone lets it, this point of the ground lies in the middle of the stage.
    void restAround(Point ground);
    void glideTo(Point onStage);
    void glide();
    Point middleOfStage() const { return Point{m_stage.width, m_stage.height} * 0.5; }

    Rectangle m_zone;
    Size m_stage;
    Point m_scroll;
    std::optional<Point> m_glideGoal;
    Point m_dragStart;
    DisplayNodeTouch m_dragArea;
};

} // namespace quintfell
