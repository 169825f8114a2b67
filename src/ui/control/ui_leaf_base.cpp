/*
 * Takes the measured content size during an arrangement, and asks for another when a change of the
 * visual alters that size.
 */
#include "ui/control/ui_leaf_base.h"

#include "graphics/visual.h"

namespace quintfell {

void UILeafBase::arrange() {
    format().setMeasured(measure());
}

void UILeafBase::present(IVisual& visual) {
    visual.attachTo(node());
    m_visualUpdated = visual.setOnResUpdateCallBack([this] { checkSize(); });
}

void UILeafBase::checkSize() {
    if (parent() && measure() != measuredSize())
        needArrange();
}

} // namespace quintfell
