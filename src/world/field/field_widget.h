#pragma once

#include "core/lifetime/ref.h"
#include "graphics/display_node_sorted.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// What stands on a field for one item: a cat, a construction, a box of fish. The field owns it.
class IFieldWidget : public ISortedObject, public Referable {
public:
    // Of its item.
    virtual std::int32_t id() const = 0;

    // On the ground.
    virtual Point position() const = 0;

    virtual void tick(bool fieldIsActive) = 0;

    // For what a widget draws over its field while a developer looks at the outlines.
    virtual void attachDebugTo(DisplayNode& /*layer*/) {}
    virtual void detachDebugFrom(DisplayNode& /*layer*/) {}

    // The widget alone is taken off the field: it gives back its place, anchors and windows, and tells whoever waits
    // for it. When the whole world ends it is only destroyed.
    virtual void close() = 0;

    // For the log and the console.
    virtual std::string_view debug_className() const = 0;

private:
    friend class FieldBase; // references to a widget turn empty when it is taken off the field
};

// A widget that the player can select, and that may show a menu then.
class IFocusableFieldWidget : public IFieldWidget {
public:
    virtual bool focusable() const = 0;
    virtual void receiveFocus() = 0;
    virtual void releaseFocus() = 0;

    // The id of a window, and the part of the ground beside which it opens.
    virtual std::optional<std::string> contextMenuOrNull() const = 0;
    virtual std::optional<Rectangle> createContextMenuAnchorOrNull() const = 0;
};

} // namespace quintfell
