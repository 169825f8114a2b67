#pragma once

#include "display/animation/composite_animation.h"
#include "graphics/display_node_touch.h"
#include "graphics/node_anchors.h"
#include "world/field/field_focus_manager.h"
#include "world/field/field_positions.h"
#include "world/field/windows_group.h"
#include "world/screen.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

struct FieldConfig {
    static FieldConfig read(const Archive& archive);

    std::string background;
    Rectangle baseRect; // the part of the background that is fitted to the stage
    std::vector<std::string> hud;
    UIActions backButtonActions;
    Archive keys; // the whole configuration, for settings that only one kind of field reads
};

// The common base of the home and a raid: a scene in which the items of a location stand as widgets. It has a ground
// with a background, the widgets sorted by depth, and their effects. Above that lie the menu of the selected widget and
// the HUD. A new field is inactive.
class FieldBase : public IScreen, public Referable {
public:
    // Returns the widget to focus, or null to clear the focus.
    using TapListener = std::function<IFocusableFieldWidget*()>;

    ~FieldBase() override;

    bool active() const { return m_ground.visible(); }
    void activate() override;
    void deactivate() override;
    void tick() override;
    void onResize(Size stage) override;
    void showDebug(bool show) override;
    BackButtonResult handleBackButton() override { return useActions(active(), m_config->backButtonActions); }

    // Calls the hook when the field is deactivated, or at once if it isn't active.
    void doWhenDeactivated(std::function<void()> hook);

    // Adds a widget, which must have its position and have placed its nodes already.
    void addWidget(std::unique_ptr<IFieldWidget> widget);
    void removeAndDisposeWidget(IFieldWidget& widget);
    IFieldWidget* findWidget(std::int32_t id) const;
    template <class Widget>
    Widget* findWidget(std::int32_t id) const {
        return dynamic_cast<Widget*>(findWidget(id));
    }

    // Returns all widgets of a class. The references are weak, because work on one widget may remove others.
    template <class Widget>
    std::vector<Ref<Widget>> widgetsOf() const {
        std::vector<Ref<Widget>> found;
        for (const auto& widget : m_widgets)
            if (auto* ofClass = dynamic_cast<Widget*>(widget.get()))
                found.emplace_back(ofClass);
        return found;
    }
    const std::vector<std::unique_ptr<IFieldWidget>>& debug_widgets() const { return m_widgets; }

    // Adds the class and id of each widget under its node, as "HomeCatWidget [widget.id=5]".
    void debug_addWidgetsToDictionary(std::map<const DisplayNode*, std::string>& names) const;

    void trySetFocus(std::int32_t widgetId);
    void refuseFocus(const IFieldWidget& widget) { m_focus.refuseFocus(widget); }
    void resetFocus() { m_focus.resetFocus(); }

    // Makes the adapter for a widget's click area. A press that has dragged the ground isn't a tap.
    std::unique_ptr<ITouchAdapter> createWidgetTouchAdapter(TapListener listener);

    PositionLease acquirePosition(std::string_view type) { return m_positions.acquirePosition(type); }

    double fitScale() const { return m_fitScale; }
    Point localToGlobal(Point point) const { return m_ground.localToGlobal(point); }
    Point globalToLocal(Point point) const { return m_ground.globalToLocal(point); }
    virtual std::string_view soundTag() const = 0;

    // The names of nodes on this field. They can be found only while the field is shown.
    NodeAnchorsGroup& anchorsGroup() { return m_anchorsGroup; }

    DisplayNodeSorted& widgetsContainer() { return m_widgetsContainer; }
    DisplayNode& widgetsUILayer() { return m_widgetsUILayer; }
    DisplayNode& effectsLayer() { return m_effectsLayer; }

protected:
    // HEIGHT scales the base rectangle to the height of the stage. On a stage that is upright or nearly square this
    // would hide much of the rectangle; there WHOLE_IF_NARROW shows all of it instead.
    enum class Fit { HEIGHT, WHOLE_IF_NARROW };

    // The configuration and its background must be loaded.
    FieldBase(std::string_view configId, Fit fit, NodeAnchors& anchors, DisplayNode& layer, Size stage);

    const FieldConfig& config() const { return *m_config; }
    DisplayNode& groundCanvas() { return m_ground; }
    CompositeAnimation& background() { return m_background; }

    // Scales the ground by the fit scale, and moves it so that this point of the scaled ground lies at the stage's top
    // left corner.
    void placeGround(Point scroll);
    void setGroundTransform(const Transform& transform);

    // Adds the positions for a type of widget, one for each tag. A key names the list of tags in the configuration.
    void initPositions(std::string_view type, std::string_view slotsKey);
    void initPositions(std::string_view type, const std::vector<std::string>& tags);
    // Adds positions that are used when all others of the type are taken.
    void initReserve(std::string_view type, std::string_view slotsKey);
    void initReserve(std::string_view type, const std::vector<std::string>& tags);

    const FieldFocusManager& focus() const { return m_focus; }

    void validateAnchorsGroup();
    virtual bool allowAnchorsGroupActivation() const { return active(); }
    virtual bool clickDisabledByDrag() const { return false; }

private:
    void fitTo(Size stage);

    LoadedConfig<FieldConfig> m_config;
    Fit m_fit;
    double m_fitScale = 1;
    FieldFocusManager m_focus;
    FieldPositions m_positions;
    NodeAnchorsGroup m_anchorsGroup;
    DisplayNode m_ground;
    DisplayNodeTouch m_backgroundNode;
    CompositeAnimation m_background;
    DisplayNode m_clickLayer;
    DisplayNodeSorted m_widgetsContainer{&m_clickLayer};
    DisplayNode m_widgetsUILayer;
    DisplayNodePassive m_effectsLayer;
    DisplayNodePassive m_debugLayer; // attached to the ground while it is shown
    WindowsGroup m_hud;
    std::vector<std::function<void()>> m_deactivationHooks;
    std::vector<std::unique_ptr<IFieldWidget>> m_widgets;
    std::vector<Ref<IFieldWidget>> m_ticking; // a member only to reuse its memory in every frame
};

} // namespace quintfell
