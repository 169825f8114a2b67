#include "ui/scroll/ui_node_scroll.h"

#include "core/logger/logger.h"
#include "core/math/math_utils.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

UINodeScroll::UINodeScroll(const Archive& archive)
    : UINodeBase(archive, std::make_unique<ScrollDragAdapter>(static_cast<IScrollDragListener&>(*this),
                                                              UIOptions::TOUCH_SCROLL_CONFIG)),
      m_target(IScrollHelperLink::createTarget(archive, "[UINodeScroll][serialize] Target is not IScrollHelperLink")),
      m_element{archive.getNumber("elementWidth"), archive.getNumber("elementHeight")} {
    if (m_element != Size{})
        return;
    m_element.width = 50;
    Logger::warning("[UINodeScroll] element width or height should be non-zero");
}

void UINodeScroll::show() {
    UINodeBase::show();
    if (UIDispatcher* windows = UIDispatcher::instance())
        m_frameObserver = windows->frameSignal().addObserver([this] { tickDrag(); });
}

void UINodeScroll::hide() {
    UINodeBase::hide();
    m_frameObserver.end();
}

void UINodeScroll::close() {
    m_frameObserver.end();
    m_target.reset();
    UINodeBase::close();
}

// Moves a list that has become shorter, so that its rows fill the view again. Ends a coast that doesn't move the list
// any more. Otherwise it would continue invisibly, and the next tap would only catch it.
void UINodeScroll::tickDrag() {
    const double before = listPhase();
    if (m_target && (before == 0 || before == 1))
        m_target->setPhase(before);
    dragAdapter().tick();
    if (listPhase() == before)
        dragAdapter().endCoast();
}

void UINodeScroll::onDragStart(Point) {
    m_phaseAtPush = listPhase();
}

void UINodeScroll::onDragMove(Point displacement) {
    if (!enabled() || !m_target)
        return;
    const double steps = m_element.width != 0 ? displacement.x / m_element.width : displacement.y / m_element.height;
    m_target->setPhase(MathUtils::trimNumber(m_phaseAtPush - steps * m_target->scrollStep(), 0, 1));
}

} // namespace quintfell
