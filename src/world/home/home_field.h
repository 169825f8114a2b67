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

    // Moves the ground at once. The point may lie beyond the zone.
    void setScroll(Point scroll);

    // Shows the middle of the zone.
    void moveToCenter();

    // Lets the ground glide until the node is in the middle of the stage, as far as the zone allows. An open menu is
    // closed, since it would be carried away; but for a node in the menu itself, the menu's widget comes to the middle.
    // Returns false if the field is inactive or the node is elsewhere.
    bool bringIntoSight(const DisplayNode& node);

    // True while the player drags the ground or looks at the menu of a widget.
    bool isInUse() const;

    // Lets the ground glide to a point of it where something happens, unless the player can see that point already or
    // is using the ground.
    void follow(Point ground);

private:
    bool clickDisabledByDrag() const override { return ScrollDragAdapter::of(m_dragArea)->clickDisabledByDrag(); }

    std::optional<Rectangle> onClick(Point place) override;
    void onDragStart(Point displacement) override;
    void onDragMove(Point displacement) override;
    void onDragFinish(Point displacement) override { onDragMove(displacement); }

    // The range of the scroll when the ground is at rest. Its size is negative where the zone is smaller than the
    // stage.
    Rectangle scrollLimits() const;

    // Limits a scroll to the places where the ground may come to rest.
    Point atRest(Point scroll) const;

    // Jumps to where this point of the ground is in the middle of the stage, as far as the zone allows.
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
