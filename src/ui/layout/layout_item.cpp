/*
 * Passes requests up to the parent; an item without one drops them, unless its class overrides the
 * method.
 */
#include "ui/layout/layout_item.h"

namespace quintfell {

void LayoutItem::arrangeUp() {
    if (m_parent)
        m_parent->arrangeUp();
}

void LayoutItem::needArrange() {
    if (m_parent)
        m_parent->needArrange();
}

void LayoutItem::needArrangeByVisible() {
    if (m_parent)
        m_parent->needArrangeByVisible();
}

} // namespace quintfell
