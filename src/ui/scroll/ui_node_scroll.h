#pragma once

#include "ui/control/ui_node_base.h"
#include "ui/scroll/scroll_drag_adapter.h"
#include "ui/scroll/scroll_helper.h"

#include <memory>

namespace quintfell {

// "ui/nodescroll": a drag anywhere inside this node scrolls the list that is its "target". The node doesn't move its
// content; the rows follow the list through their links.
class UINodeScroll final : private IScrollDragListener, public UINodeBase {
public:
    explicit UINodeScroll(const Archive& archive);

    // A coasting list pauses while the node itself is hidden, but not while only a parent is.
    void show() override;
    void hide() override;
    void close() override;

    ScrollDragAdapter& dragAdapter() { return *ScrollDragAdapter::of(content().node()); }

private:
    double listPhase() const { return m_target ? m_target->phase() : 0; }
    void tickDrag();
    void onDragStart(Point displacement) override;
    void onDragMove(Point displacement) override;

    std::unique_ptr<IScrollHelperLink> m_target;
    Size m_element; // the size of one step of the list; a width means that the list is horizontal
    double m_phaseAtPush = 0;
    Subscription m_frameObserver;
};

} // namespace quintfell
