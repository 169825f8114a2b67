#pragma once

#include "core/serialization/type_factory.h"
#include "graphics/display_node.h"
#include "ui/layout/layout_format.h"

#include <functional>

namespace quintfell {

class UIControlBase;

// An item in the tree of a window: a control, or a node with other items. Sizes are measured from the leaves to the
// root, and each item is placed by its parent. A request for a new arrangement is passed up to the root, which carries
// it out at its next tick. So many requests in one frame cause only one arrangement.
class LayoutItem : public Creatable, public Referable {
public:
    using EachControl = std::function<void(UIControlBase&)>;

    LayoutItem() = default;
    LayoutItem(const LayoutItem&) = delete;
    LayoutItem& operator=(const LayoutItem&) = delete;

    // The node with all visible parts of the item. Its origin is that of the item.
    virtual DisplayNode& node() = 0;

    LayoutItemFormat& format() { return m_format; }
    const LayoutItemFormat& format() const { return m_format; }

    void setParent(LayoutItem& parent) { m_parent = parent; }

    virtual void move(double x, double y) { node().move(x, y); }

    // Measures and places the content. Stores the measured size in the format.
    virtual void arrange() {}

    // Call this after a change of the format. The parent arranges its children at once. If that changes its size, the
    // node above it does the same, and so on.
    virtual void arrangeUp();

    virtual void needArrange();

    // Call this after showing or hiding the item. The parent requests an arrangement if its layout leaves no space for
    // hidden items.
    virtual void needArrangeByVisible();

    virtual bool visible() const { return m_visibleByParent; }
    bool visibleByParent() const { return m_visibleByParent; }
    virtual void setVisibleByParent(bool visible) { m_visibleByParent = visible; }

    // Visits this control and all inside it, each before its children. Controls within placeholders and composite
    // animations aren't visited.
    virtual void forEachControl(const EachControl& visit) = 0;

    // Draws the outlines of the controls as they are now, or removes them. The root calls this again after each
    // arrangement.
    virtual void showDebug(bool show) = 0;

    // Ends everything about this item and its children that has an effect elsewhere: links, anchors, tooltips, shared
    // elements. The memory is freed later, because the item may be on the call stack.
    virtual void close() = 0;

protected:
    LayoutItem* parent() const { return m_parent.get(); }

private:
    LayoutItemFormat m_format;
    Ref<LayoutItem> m_parent;
    bool m_visibleByParent = true;
};

} // namespace quintfell
