#pragma once

#include "core/lifetime/ref.h"
#include "graphics/display_node_sorted.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// The widget of one item on a field: a cat, a construction, a box of fish. The field owns it.
class IFieldWidget : public ISortedObject, public Referable {
public:
    // The id of the widget's item.
    virtual std::int32_t id() const = 0;

    // The widget's position on the ground.
    virtual Point position() const = 0;

    virtual void tick(bool fieldIsActive) = 0;

    // Adds or removes the widget's drawings for developers. The widgets of the game have none.
    virtual void attachDebugTo(DisplayNode& /*layer*/) {}
    virtual void detachDebugFrom(DisplayNode& /*layer*/) {}

    // Called when this widget is removed from the field. Releases its position, anchors and windows, and runs the
    // callbacks that wait for the widget. When the whole world ends, the widget is only destroyed.
    virtual void close() = 0;

    // For the log and the console.
    virtual std::string_view debug_className() const = 0;

private:
    friend class FieldBase; // it empties all references to a widget that it removes
};

// A widget that the player can select. It may show a menu while it is selected.
class IFocusableFieldWidget : public IFieldWidget {
public:
    virtual bool focusable() const = 0;
    virtual void receiveFocus() = 0;
    virtual void releaseFocus() = 0;

    // The id of the menu's window, if the widget has a menu.
    virtual std::optional<std::string> contextMenuOrNull() const = 0;
    // The part of the ground beside which the menu opens.
    virtual std::optional<Rectangle> createContextMenuAnchorOrNull() const = 0;
};

} // namespace quintfell
