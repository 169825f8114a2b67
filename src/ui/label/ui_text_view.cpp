/*
 * Shows a long text in a native view and turns drags on a touch node into scrolling. The touch
 * node has a hit area of its own, which has to be placed again whenever the size of the view
 * changes.
 */
#include "ui/label/ui_text_view.h"

namespace quintfell {

UITextView::UITextView(const Archive& archive)
    : UILeafBase(archive, 0x0000FF),
      cfg_swipeable(archive.getBool("swipeable", true)),
      m_view(archive.getDesc("view")),
      m_touch(std::make_unique<ScrollDragAdapter>(static_cast<IScrollDragListener&>(*this), "")) {
    m_view.move(0, 0);
    m_view.attachTo(node());
    m_touch.attachTo(node());
    placeHitArea();
    const std::string text = archive.getString("text");
    archive.getBool("byres") ? m_resource.follow(text) : m_view.setText(text);
}

void UITextView::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* size = std::get_if<UISize>(&data); size && measure() != Size{size->width, size->height}) {
        m_view.updateSize(size->width, size->height);
        placeHitArea();
        needArrange();
    } else if (const auto* text = std::get_if<std::string>(&data)) {
        // A view that doesn't follow a resource ignores an empty text and keeps the old one.
        if (m_resource.isFollowing())
            m_resource.follow(*text);
        else if (!text->empty())
            m_view.setText(*text);
    }
}

void UITextView::placeHitArea() {
    m_touch.clearHitArea();
    m_touch.addHitArea({0, 0, m_view.width(), m_view.height()});
}

void UITextView::onDragStart(Point displacement) {
    m_startScroll = m_view.scrollV();
    onDragMove(displacement);
}

void UITextView::onDragMove(Point displacement) {
    // The displacement counts from the start of the drag: from a scroll of 100, a displacement of
    // -30 gives 130.
    if (cfg_swipeable)
        m_view.setScrollV(m_startScroll - displacement.y);
}

} // namespace quintfell
