#include "ui/window/visual_elements.h"

#include "core/lifetime/bin.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

VisualElementsController::Element VisualElementsController::find(std::string_view id) const {
    const auto found = std::ranges::find(m_elements, id, &VisualElement::id);
    return found == m_elements.end() ? nullptr : *found;
}

VisualElementsController::Element VisualElementsController::attachElement(Element element) {
    if (Element earlier = find(element->id())) {
        Logger::error("[VisualElementsController][attachElement] Element exist: " + element->id());
        if (element != earlier)
            remove(element);
        return earlier;
    }
    return m_elements.emplace_back(std::move(element));
}

void VisualElementsController::detachAndResetElement(std::string_view id) {
    const Element element = find(id);
    if (!element)
        return Logger::error(concat("[VisualElementsController][detachAndDisposeElement] Element not found: ", id));
    std::erase(m_elements, element);
    remove(element);
}

void VisualElementsController::remove(const Element& element) {
    element->onRemoved();
    element->m_removed = true;
    closeIfDone(element);
}

// Frees the element later, because it may be on the call stack: a button inside it can close the window that shows it.
void VisualElementsController::closeIfDone(const Element& element) {
    if (!element->m_removed || element->inUse())
        return;
    Bin::put(element);
    element->close();
}

VisualElementsController::Element VisualElementsController::getVisualElementOrNull(std::string_view id) {
    Element element = find(id);
    if (element && ++element->m_uses == 1)
        element->onFirstGet();
    return element;
}

void VisualElementsController::releaseVisualElement(const Element& element) {
    if (!element->inUse())
        return Logger::error("[VisualElement][dec] not used");
    if (--element->m_uses == 0)
        element->onLastRelease();
    closeIfDone(element);
}

// A tick may remove elements, so that the next one moves to this index.
void VisualElementsController::tick() {
    for (std::size_t i = 0; i < m_elements.size();) {
        const Element element = m_elements[i];
        element->tick();
        if (i < m_elements.size() && m_elements[i] == element)
            ++i;
    }
}

void VisualElementsController::close() {
    for (const Element& element : std::exchange(m_elements, {}))
        remove(element);
}

} // namespace quintfell
