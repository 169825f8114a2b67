#include "ui/scroll/ui_scroll.h"

namespace quintfell {

UIScroll::UIScroll(const Archive& archive)
    : UIControlBase(archive),
      m_target(IScrollHelperLink::createTarget(archive, "[UIScroll][serialize] Target is not IScrollHelperLink")) {
    m_bar.serialize(archive.getDesc("bar"));
    m_bar.safeLink(m_target.get());
    m_bar.setDiscrete(archive.getBool("discrete"));
    m_bar.attachTo(node());
    m_picturesObserver = m_bar.setOnResUpdateCallBack([this] { needArrange(); });
    ListScrollState* list = m_target ? m_target->stateOrNull() : nullptr;
    if (!list)
        return;
    m_indexObserver = list->indexChanged().addObserver([this] { m_bar.update(); });
    m_phaseObserver = list->phaseChanged().addObserver([this] { m_bar.update(); });
}

void UIScroll::arrange() {
    const Rectangle bounds = m_bar.bounds();
    format().setMeasured({bounds.width, bounds.height});
}

} // namespace quintfell
