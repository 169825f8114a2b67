#pragma once

#include "graphics/display_node_touch.h"
#include "resources/loaded_config.h"
#include "world/field/field_positions.h"
#include "world/field/field_widget.h"
#include "world/field/widget_selection.h"

#include <memory>

namespace quintfell {

class FieldBase;
class WidgetBalloon;

// What all widgets have: a slot on the ground, and there a canvas, a click area and a node above all pictures; a ring
// while they are selected, a balloon, a menu. Of its style it reads "selection", "wishBalloonStyle" (once; without it
// there is no balloon), "wishBalloonPos", "contextMenu" and "contextMenuAnchor". Who overrides tick(), close() or the
// two functions of the focus calls those of this class too.
class WidgetBase : public IFocusableFieldWidget {
public:
    ~WidgetBase() override;

    // The item has changed.
    virtual void update() = 0;

    FieldBase& field() const { return *m_field; }

    std::int32_t id() const override { return m_id; }
    Point position() const override { return m_lease.point(); }
    double depth() const override { return m_canvas.y(); }
    DisplayNode& node() override { return m_canvas; }
    DisplayNode& clickArea() override { return m_clickArea; }
    void tick(bool fieldIsActive) override;
    void close() override;

    bool focusable() const override { return true; }
    void receiveFocus() override;
    void releaseFocus() override;
    std::optional<std::string> contextMenuOrNull() const override;
    std::optional<Rectangle> createContextMenuAnchorOrNull() const override;

protected:
    // The style must be loaded.
    WidgetBase(FieldBase& field, std::int32_t id, std::string_view positionType, std::string_view styleId);

    // Answers who takes the focus.
    virtual IFocusableFieldWidget* onTap() { return this; }
    virtual void onStyleReloaded() {}

    // Where the widget itself is touched, and whether it is at all. Tell of changes by validateClickArea().
    virtual void addHitAreaTo(DisplayNodeTouch& target) const = 0;
    virtual bool isTouchable() const { return true; }
    void validateClickArea();

    // As it was loaded last.
    const Archive& style() const { return m_style->keys; }
    DisplayNode& hudNode() { return m_hud; }

    // The name by which hints find the widget.
    void setAnchor(std::string_view name);

    // An empty id takes the balloon away.
    void setWish(std::string_view iconId);
    void setBalloonVisible(bool visible);
    void setBalloonOffsetScale(double scale);

private:
    struct Style {
        static Style read(const Archive& archive) { return {archive}; }

        Archive keys;
    };

    void applyStyle();

    Ref<FieldBase> m_field;
    std::int32_t m_id;
    LoadedConfig<Style> m_style;
    PositionLease m_lease;
    DisplayNode m_canvas;
    DisplayNodeTouch m_clickArea;
    DisplayNode m_hud;
    WidgetSelection m_ring;
    std::unique_ptr<WidgetBalloon> m_balloon;
    double m_balloonOffsetScale = 1;
    Subscription m_balloonObserver;
    Subscription m_styleObserver;
};

} // namespace quintfell
