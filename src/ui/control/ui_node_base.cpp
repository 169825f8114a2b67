/*
 * Joins two trees: the control takes part in its parent's layout, while its children live in a
 * content node attached to its own node. Arrangement runs from the inside out, so the children are
 * placed first and the control then takes over their size. Visibility runs the other way, from the
 * control to the children.
 */
#include "ui/control/ui_node_base.h"

#include "ui/state/ui_globals_cache.h"

namespace quintfell {

UINodeBase::UINodeBase(const Archive& archive, std::unique_ptr<ITouchAdapter> adapter)
    : UIControlBase(archive), m_name(archive.getString("name")), m_content(std::move(adapter)) {
    m_content.serialize(archive);
    m_content.setParent(*this);
    m_content.node().attachTo(node());
}

Size UINodeBase::takeSize() {
    const Size size = selfSize();
    format().setMeasured(size);
    return size;
}

void UINodeBase::arrange() {
    m_content.arrange();
    // Comes after the children are arranged, because their arrangement can change the size read
    // here. An empty size such as 0 x 40 is not published.
    const Size size = takeSize();
    if (!m_name.empty() && size.width != 0 && size.height != 0)
        UIGlobalsCache::instance().namedSizes().update(m_name, size);
}

void UINodeBase::arrangeUp() {
    // The children are not arranged again here, and the name gets no new size.
    takeSize();
    UIControlBase::arrangeUp();
}

void UINodeBase::show() {
    UIControlBase::show();
    // Passes visible() and not true: under a hidden parent the children must stay hidden.
    m_content.setVisibleByParent(visible());
}

void UINodeBase::hide() {
    UIControlBase::hide();
    m_content.setVisibleByParent(false);
}

void UINodeBase::setVisibleByParent(bool visible) {
    UIControlBase::setVisibleByParent(visible);
    m_content.setVisibleByParent(this->visible());
}

void UINodeBase::update(const UIData& data) {
    UIControlBase::update(data);
    if (const auto* size = std::get_if<UISize>(&data); size && size->apply(m_content.format()))
        needArrange();
    if (const auto* touchable = std::get_if<UITouchable>(&data))
        m_content.node().toggleTouchable(touchable->touchable);
}

void UINodeBase::forEachControl(const EachControl& visit) {
    visit(*this);
    m_content.forEachControl(visit);
}

void UINodeBase::showDebug(bool show) {
    UIControlBase::showDebug(show);
    m_content.showDebug(show);
}

void UINodeBase::close() {
    m_content.close();
    UIControlBase::close();
}

// Ignores the place in the transform, because the layout decides the place.
UINode::UINode(const Archive& archive) : UINodeBase(archive) {
    if (!archive.hasKey("transform"))
        return;
    content().node().setTransform(archive.getTransform("transform"));
    // Must follow setTransform(), to clear the place which that call has set.
    content().node().move(0, 0);
}

void UINode::update(const UIData& data) {
    if (const auto* alpha = std::get_if<UIAlpha>(&data))
        content().node().setAlpha(alpha->alpha);
    else
        UINodeBase::update(data);
}

} // namespace quintfell
