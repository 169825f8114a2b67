#pragma once

#include "resources/loaded_config.h"
#include "ui/layout/layout_format.h"
#include "world/field/field_widget.h"

#include <optional>
#include <vector>

namespace quintfell {

class UIWindow;

// Knows the selected widget of a field, and keeps the widget's menu beside it while the ground moves.
class FieldFocusManager {
public:
    FieldFocusManager();

    // The parent of the menus, in the stage's coordinates.
    DisplayNode& contextMenuNode() { return m_popups; }

    // Selects a widget. With null or a widget that can't be selected now, nothing is selected any more.
    void safeUpdateFocus(IFocusableFieldWidget* target);
    void refuseFocus(const IFieldWidget& widget);
    void resetFocus() { safeUpdateFocus(nullptr); }

    // Returns the part of the ground beside which a menu is open.
    std::optional<Rectangle> menuAnchor() const;

    // Returns whether an open menu lies wholly between the left and the right edge of the stage. It can leave the
    // stage, because it stays beside its anchor.
    bool hasMenuInSight() const;
    bool isInMenu(const DisplayNode& node) const { return m_popups.contains(&node); }

    // These two functions tell where the ground is: a point of it appears on the stage at point * zoom - scroll.
    void onResize(Size stage, double zoom);
    void scroll(Point scroll);

private:
    struct Config {
        static Config read(const Archive& archive) { return {Constraints::create(archive.getDesc("screenPadding"))}; }

        Constraints screenPadding;
    };

    // A menu that is open or still closing.
    struct ContextWindow {
        Ref<UIWindow> window;
        Rectangle anchor;
        Subscription arranged;
    };

    void closeMenus();
    void openMenu(const std::string& id, const Rectangle& anchor);
    void placeMenus();
    void place(UIWindow& window, const Rectangle& anchor) const;
    Rectangle onStage(const Rectangle& anchor) const;

    LoadedConfig<Config> m_config;
    DisplayNode m_popups;
    Size m_stage;
    double m_zoom = 1;
    Point m_scroll;
    Ref<IFocusableFieldWidget> m_focused;
    std::vector<ContextWindow> m_menus;
};

} // namespace quintfell
