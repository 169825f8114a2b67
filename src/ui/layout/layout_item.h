#pragma once

#include "core/serialization/type_factory.h"
#include "graphics/display_node.h"
#include "ui/layout/layout_format.h"

#include <functional>

namespace quintfell {

class UIControlBase;

// An element of the interface's tree: a control, or a node that holds others. Sizes are measured from the leaves toward
// the root, and each item is placed by its parent. The wish to be arranged anew travels up to the root, which fulfils
// it at its next tick, so that many wishes in one frame cost one arrangement.
class LayoutItem : public Creatable, public Referable {
public:
    using EachControl = std::function<void(UIControlBase&)>;

    LayoutItem() = default;
    LayoutItem(const LayoutItem&) = delete;
    LayoutItem& operator=(const LayoutItem&) = delete;

    // Holds all that the item shows. Its origin is the item's.
    virtual DisplayNode& node() = 0;

    LayoutItemFormat& format() { return m_format; }
    const LayoutItemFormat& format() const { return m_format; }

    void setParent(LayoutItem& parent) { m_parent = parent; }

    virtual void move(double x, double y) { node().move(x, y); }

    // Measures and places the content, and stores the measured size in the format.
    virtual void arrange() {}

    // After a change of the format: the parents place their children again at once, as far as their sizes change.
    virtual void arrangeUp();

    virtual void needArrange();

    // A child was shown or hidden.
    virtual void needArrangeByVisible();

    virtual bool visible() const { return m_visibleByParent; }
    bool visibleByParent() const { return m_visibleByParent; }
    virtual void setVisibleByParent(bool visible) { m_visibleByParent = visible; }

    // Every control from here down, each before those inside it. Placeholders and composites keep theirs to themselves.
    virtual void forEachControl(const EachControl& visit) = 0;

    // Draws the outlines of the controls as they are now, or takes them away.
    virtual void showDebug(bool show) = 0;

    // Ends all that others can notice, here and below: links, anchors, tooltips, shared elements. The memory goes
    // later, since the item may be on the call stack.
    virtual void close() = 0;

protected:
    LayoutItem* parent() const { return m_parent.get(); }

private:
    LayoutItemFormat m_format;
    Ref<LayoutItem> m_parent;
    bool m_visibleByParent = true;
};

} // namespace quintfell
