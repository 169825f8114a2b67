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

// The common base of all widgets. A widget takes a position on the ground and has a canvas, a click area and a node
// above all pictures there. It can have a ring that shows the selection, a balloon and a menu. The style describes them
// under "selection", "wishBalloonStyle" (read once; without it there is no balloon), "wishBalloonPos", "contextMenu"
// and "contextMenuAnchor". An override of tick(), close(), receiveFocus() or releaseFocus() must call the function of
// this class too.
class WidgetBase : public IFocusableFieldWidget {
public:
    ~WidgetBase() override;

    // Called when the item has changed.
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

    // Called for a tap on the widget. Returns the widget to focus, or null to clear the focus.
    virtual IFocusableFieldWidget* onTap() { return this; }
    virtual void onStyleReloaded() {}

    // Adds the widget's own hit area. Call validateClickArea() when this area or isTouchable() has changed.
    virtual void addHitAreaTo(DisplayNodeTouch& target) const = 0;
    virtual bool isTouchable() const { return true; }
    void validateClickArea();

    // The style as it was last loaded.
    const Archive& style() const { return m_style->keys; }
    DisplayNode& hudNode() { return m_hud; }

    // Sets the name by which hints find the widget. An empty name removes it.
    void setAnchor(std::string_view name);

    // Shows this icon in the balloon, or hides the balloon if the id is empty.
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
