#include "ui/embedding/ui_composite_element.h"

#include "resources/res_pack_manager.h"

namespace quintfell {

UICompositeElement::UICompositeElement(std::string_view layoutId, Archive context)
    : m_resource(ResPackManager::getHandlerOrEmpty(layoutId)), m_context(std::move(context)) {
    m_resource.acquire(m_listener, [this] { onResLoaded(); });
}

// Arranges twice, because a panel that follows a named size asks for another arrangement during the first one.
void UICompositeElement::onResLoaded() {
    const Nesting nesting(m_resource.debug_referenceName());
    if (nesting.tooDeep() || !m_resource.available())
        return;
    build(m_resource.asArchive(m_context));
    arrangeIfNeeded();
    notifyResUpdated();
}

void UICompositeElement::tick() {
    tickControls();
    if (arrangeIfNeeded())
        notifyResUpdated();
}

void UICompositeElement::close() {
    m_listener.end();
    LayoutRoot::close();
}

} // namespace quintfell
