/*
 * Borrows an element from the dispatcher's collection while the control is shown, and gives it
 * back on hiding or closing.
 */
#include "ui/embedding/ui_element.h"

#include "core/reports/error_handler.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

void UIElement::show() {
    UILeafBase::show();
    // A repeated show() keeps the element it has, so each acquisition is matched by one release.
    if (m_element)
        return;
    if (UIDispatcher* windows = UIDispatcher::instance())
        m_element = windows->visualElements().getVisualElementOrNull(cfg_id);
    if (!m_element)
        return ErrorHandler::fatalError("[UIElement][getVisualElement] Element not found by name: " + cfg_id);
    m_element->root().attachTo(node());
    checkSize();
}

void UIElement::hide() {
    UILeafBase::hide();
    releaseElement();
}

void UIElement::close() {
    UILeafBase::close();
    releaseElement();
}

void UIElement::releaseElement() {
    // The move empties the member, so close() after hide() doesn't release twice.
    if (const auto element = std::move(m_element)) {
        element->root().detachFromParent();
        VisualElementsController::releaseVisualElement(element);
    }
}

} // namespace quintfell
